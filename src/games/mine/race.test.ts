import { expect, test } from 'vitest';
import {
  BOOM,
  countMines,
  type Field,
  FLAG,
  flag,
  freezeLeft,
  HIDDEN,
  initOneMap,
  newField,
  OPEN,
  reveal,
} from './field';
import type { LevelKey } from './levels';
import { begin, herWait, maybeFlagHint, newRace, outcome, type Race } from './race';
import { aiDelay, aiRecoverStep, aiStep } from './singer';
import { aiDeduce, aiPick } from './solver';

/** Draws that look like chance and are the same in every run. */
function draws(seed: number): () => number {
  let last = seed;
  return () => {
    last = (last * 48_271) % 2_147_483_647;
    return last / 2_147_483_647;
  };
}

/** A small board as one sees it: `.` hidden, `o` open, `F` flagged, `X` exploded; capitals lie on a mine, `*` is a hidden one, `f` a wrong flag. */
function field(...rows: string[]): Field {
  const signs = [...rows.join('')];
  const made = newField(rows.length, signs.filter((sign) => 'FX*'.includes(sign)).length);
  made.mineMap = signs.map((sign) => ('FX*'.includes(sign) ? 1 : 0));
  made.num = countMines(made.mineMap, made.adj);
  const shown: Record<string, number> = { o: OPEN, F: FLAG, f: FLAG, X: BOOM };
  made.state = signs.map((sign) => shown[sign] ?? HIDDEN);
  return made;
}

const race = (p: Field, a: Field = field('...', '.*.', '...')): Race => ({
  ...newRace('easy', Math.random),
  p,
  a,
  startedAt: 1,
});

test.each([
  ['in a corner', 0, 77],
  ['at an edge', 4, 75],
  ['inside', 40, 72],
])('the first tap is safe, %s', (_, first, room) => {
  const random = draws(3);
  const mined = new Set<number>();
  for (let game = 0; game < 400; game++) {
    const board = newField(9, 10);
    initOneMap(board, first, random);
    const cells = [...board.mineMap.keys()].filter((cell) => board.mineMap[cell]);
    expect(cells).toHaveLength(10);
    expect(board.num[first]).toBe(0);
    for (const cell of cells) mined.add(cell);
  }
  expect(mined.size).toBe(room);
});

test('an empty cell opens all around it, but no flag', () => {
  const board = field('.....', '.....', '..f..', '.....', '....*');
  expect(reveal(board, 0, 0)).toBe('open');
  expect(board.state.join('')).toBe('1111111111112111111111110');
  expect(reveal(board, 12, 0)).toBeNull();
});

test('each mine costs more time, up to eight seconds', () => {
  const board = field('****', '....', '....', '....');
  const waits = [0, 1, 2, 3].map((cell) => {
    expect(reveal(board, cell, 1000)).toBe('boom');
    return freezeLeft(board.freezeUntil, 1000);
  });
  expect(waits).toEqual([3, 5, 8, 8]);
  expect(freezeLeft(board.freezeUntil, 8001)).toBe(1);
  expect(flag(board, 0)).toBeNull();
});

test('her board can be read as soon as the game is over', () => {
  const game = race(field('..', '*.'), field('*.', '..'));
  reveal(game.a, 0, 1000);
  expect(herWait(game, 1000)).toBe(3);
  game.result = 'win';
  expect(herWait(game, 1000)).toBe(0);
});

test.each<[string, Field, Field, string | null]>([
  ['all safe cells are open', field('o*', 'oo'), field('.*', '..'), 'win'],
  ['exactly the mines are flagged', field('.F', '..'), field('.*', '..'), 'win'],
  ['one flag too many', field('.F', 'f.'), field('.*', '..'), null],
  ['as many flags as mines, one of them wrong', field('*F', 'f.'), field('.*', '..'), null],
  ['an exploded mine cannot be flagged', field('XF', '..'), field('.*', '..'), null],
  ['she is done', field('.*', '..'), field('o*', 'oo'), 'lose'],
  ['both are done', field('.F', '..'), field('o*', 'oo'), 'draw'],
])('the end: %s', (_, p, a, result) => {
  expect(outcome(race(p, a))).toBe(result);
});

test.each<[string, Field, string]>([
  ['everything is flagged', field('oF', 'of'), '所有未翻开的格子'],
  ['more flags than mines', field('.F', 'f.'), '超过雷的数量'],
  ['flags are missing', field('.f', '*.'), ''],
  ['all is right', field('oF', 'oo'), ''],
])('a hint about the flags: %s', (_, p, words) => {
  const game = race(p);
  expect(maybeFlagHint(game)).toBe(words !== '');
  expect(game.flagWarn).toContain(words);
  expect(maybeFlagHint(game)).toBe(false);
});

test('comparing two numbers finds what no number tells by itself', () => {
  const board = field('.*.*.', 'ooooo', 'ooooo', 'ooooo', 'ooooo');
  expect(aiDeduce(board, false)).toEqual({ safe: [], mine: [] });
  expect(aiDeduce(board, true)).toEqual({ safe: [0, 2, 4], mine: [1, 3] });
});

test('she flags what she is sure of, the first cell first, and only then opens', () => {
  const board = field('*o*', 'ooo', '...');
  expect(aiPick(board, true, 0, () => 0.5)).toEqual({ cell: 0, flag: true });
  flag(board, 0);
  flag(board, 2);
  expect(aiPick(board, true, 0, () => 0.5)).toEqual({ cell: 7, flag: false });
});

test('stuck, she does one thing right: a wrong flag first, a mine last', () => {
  const board = field('f*', '.o');
  const seen = [0, 1, 2, 3].map(() => {
    aiRecoverStep(board, 0);
    return board.state.join('');
  });
  expect(seen).toEqual(['0001', '1001', '1011', '1211']);
});

test.each<[LevelKey, number]>([
  ['easy', 96],
  ['normal', 102],
  ['hard', 600],
  ['random', 98],
])('she clears her board in her own time: %s', (level, target) => {
  const random = draws(11);
  for (let round = 0; round < 5; round++) {
    const game = newRace(level, random);
    let now = 1_000_000;
    begin(game, 40, now, random);
    now += 1400;
    while (!outcome(game)) {
      const { safe, mine } = aiDeduce(game.a, true);
      expect(safe.filter((cell) => game.a.mineMap[cell])).toEqual([]);
      expect(mine.filter((cell) => !game.a.mineMap[cell])).toEqual([]);
      aiStep(game, now, random);
      now += aiDelay(game, now) + 1000 * freezeLeft(game.a.freezeUntil, now);
    }
    expect(outcome(game)).toBe('lose');
    const seconds = (now - game.startedAt) / 1000;
    expect(seconds).toBeGreaterThan(0.7 * target);
    expect(seconds).toBeLessThan(1.4 * target);
  }
});
