/*
 * Checks how finished games are stored, read back and put into words, using the real storage key,
 * which is emptied before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import { removeKey, writeKey, writeStored } from '../../core/base/storage';
import { setupBoard } from './board';
import { history, type JungleRecord, keepGame, moveText } from './history';

const KEY = 'qnl.jungle.hist.v1';
beforeEach(() => removeKey(KEY));

// Thirteen games go in and the list comes back newest first, so game 1 is the one dropped.
test('twelve games are kept, with their boards', () => {
  for (let n = 1; n <= 13; n++) {
    const facts = { r: 'win', d: '普通', n, t: n, sec: 60, moves: [] } as const;
    keepGame({ ...facts, snap: setupBoard(), last: { from: 48, to: 41, p: 'rR' } });
  }
  expect(history().map(({ n }) => n)).toEqual([13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2]);
  expect(history()[0]).toMatchObject({ snap: setupBoard(), r: 'win' });
});

// A one-cell `snap` is not the 63 cells of a board and is left out, the null entry is skipped, and
// 'b' reads as a loss.
test('records of old and damaged ones are read as far as they go', () => {
  const stored = [{ r: 'b', d: '困难', n: 61 }, { r: 'r', snap: ['rL'] }, null, { r: 'draw' }];
  writeStored(KEY, stored);
  expect(history().map(({ r, snap }) => [r, snap])).toEqual([
    ['lose', undefined],
    ['win', undefined],
    ['draw', undefined],
  ]);
  for (const text of ['{"r":"win"}', '[', '']) {
    writeKey(KEY, text);
    expect(history()).toEqual([]);
  }
});

// Cell 10 is 1 × 7 + 3, hence (3,1). An unknown letter becomes 棋子; an empty piece leaves the name
// out.
test.each<[JungleRecord['last'], string]>([
  [{ from: 10, to: 3, p: 'rP' }, '豹 (3,1) → (3,0)'],
  [{ from: 10, to: 3, p: 'rX' }, '棋子 (3,1) → (3,0)'],
  [{ from: 10, to: 3, p: '' }, '(3,1) → (3,0)'],
  [null, '没有记录最后一手'],
])('the last move %o', (last, text) => {
  expect(moveText(last)).toBe(text);
});
