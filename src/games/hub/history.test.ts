/*
 * Checks the record list and the hub's entry to it, with both games registered by importing their
 * entries. `keep` puts JSON into `keys`, the stubbed `localStorage` reads from there, and the
 * rendered markup is compared as plain words.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Store } from '../../core/document/store';
import '../gomoku/entry';
import '../jungle/entry';
import { historyCards } from './history';
import { hubBody } from './hub-screen';

const keys = new Map<string, string>();
const keep = (key: string, records: unknown) => keys.set(key, JSON.stringify(records));
/** The words of a screen, with one blank between them. */
const words = (screen: { text: string }) =>
  screen.text
    .replace(/<[^>]*>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();

beforeEach(() => {
  vi.stubGlobal('localStorage', { getItem: (key: string) => keys.get(key) ?? null });
  // The gomoku key below ends in this uid; the jungle key has none.
  Store.get().me.uid = '7';
});
afterEach(() => {
  vi.unstubAllGlobals();
  keys.clear();
});

const t = new Date(2026, 0, 5, 9, 7).getTime();

test('gomoku comes first, old records keep their meaning, and strange ones cost nobody theirs', () => {
  expect(words(historyCards())).toBe('还没有对局记录。下完一局会留在这里。');
  // Three entries give two rows: the string is dropped, while `{ r: 'x' }` is shown as a draw with
  // defaults for the rest.
  keep('qnl.gomoku.v2.7', [{ r: 'win', t, n: 33, d: '困难', mv: [] }, 'nonsense', { r: 'x' }]);
  expect(words(historyCards())).toBe(
    '胜 和芷歌的五子棋 1月5日 09:07 难度 困难 手数 33 点击回看棋谱 ' +
      '和 和芷歌的五子棋 未知时间 难度 随机 手数 0 点击回看棋谱',
  );
  keep('qnl.jungle.hist.v1', [
    { r: 'b', t, n: 9 },
    { r: 'r', t, n: 8, d: '简单' },
  ]);
  const all = words(historyCards());
  expect(all).toMatch(/^五子棋 胜 .* 斗兽棋 负 和芷歌的斗兽棋 1月5日 09:07 难度 普通 手数 9 /);
  expect(all).toMatch(/胜 和芷歌的斗兽棋 1月5日 09:07 难度 简单 手数 8 旧记录无棋盘$/);
});

test('the hub counts both games up to twelve', () => {
  expect(words(hubBody())).toContain('还没有对局，下完一局会保存在这里');
  const games = Array.from({ length: 12 }, () => ({ r: 'win', t }));
  keep('qnl.gomoku.v2.7', games);
  keep('qnl.jungle.hist.v1', games);
  expect(words(hubBody())).toContain('最近 12 局 · 点开可回看棋谱');
  // The hub's entry stops at 12, but the list shows 12 + 12 rows.
  expect(historyCards().text.match(/bd-record/g)).toHaveLength(24);
});
