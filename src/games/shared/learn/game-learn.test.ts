/*
 * Plays short games into GameLearn and checks both what lands in storage and what the questions
 * make of it. A map stands in for localStorage, and the account code set before each test is part
 * of the key under which the profiles are found. Games within one test add up in the same profile;
 * the map is emptied between tests.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Store } from '../../../core/document/store';
import { GameLearn } from './game-learn';
import type { Stone } from './gomoku-habits';

const KEY = 'qnl.gamelearn.v1.123456.gomoku';
const keys = new Map<string, string>();
const kept = () => JSON.parse(keys.get(KEY) ?? 'null');

beforeEach(() => {
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => keys.get(key) ?? null,
    setItem: (key: string, text: string) => void keys.set(key, text),
  });
  Store.get().me.code = '123456';
});
afterEach(() => {
  vi.unstubAllGlobals();
  keys.clear();
});

/** The member's cells and hers take turns. */
const gomoku = (r: string, cells: string) => {
  const mv = cells.split(' ').map((cell, i): Stone => {
    const [x = 0, y = 0] = cell.split(',').map(Number);
    return { x, y, v: i % 2 ? 2 : 1 };
  });
  GameLearn.recordGomoku({ r, t: 1, n: mv.length, mv });
};

test('a gomoku game leaves its cells, directions, pairs and results behind', () => {
  // The member has 7,7, then 8,7, then 0,0. The first two are neighbours in a row and each finds
  // the other, hence h: 2. The last stone has no reply, so there are two pairs.
  gomoku('win', '7,7 6,6 8,7 5,5 0,0');
  expect(kept()).toMatchObject({
    games: 1,
    wins: 1,
    first: { '7,7': 1 },
    targets: { '7,7': 1, '8,7': 1, '0,0': 1 },
    motifs: { center: 1, edge: 1 },
    dirs: { h: 2 },
    pair: { '7,7|6,6': { n: 1, s: 1 }, '8,7|5,5': { n: 1, s: 1 } },
    winTargets: { '7,7': 1, '8,7': 1, '0,0': 1 },
    winMotifs: { '7,7': 1, '8,7': 1, '0,0': 1 },
    lines: [{ r: 'win', n: 5, seq: ['7,7', '8,7', '0,0'], open: ['7,7', '8,7', '0,0'] }],
  });
  gomoku('draw', '7,7 6,6');
  gomoku('lose', '8,7 5,5');
  // The win gave this pair 1 and the draw 0, so the mean is 1 / 2. The pair below has a win and a
  // loss, which cancel out.
  expect(GameLearn.openingScore('gomoku', '7,7', '6,6')).toBe(0.5);
  expect(GameLearn.pairScore('gomoku', '8,7|5,5')).toBe(0);
  // 0,0 was played once and the most frequent cells twice: 1 / 2. In the snapshot 7,7 is one of
  // those, so its weight is 1.
  expect(GameLearn.targetWeight('gomoku', 0, 0)).toBe(0.5);
  expect(GameLearn.snapshot('gomoku')).toMatchObject({ games: 3, targets: { '7,7': 1 } });
});

test('a chess game counts only the pieces of the member', () => {
  const move = (p: string, f: string, t: string, c = '') => {
    const cell = (key: string) => ({ x: Number(key[0]), y: Number(key[1]) });
    return { p, f: cell(f), t: cell(t), c };
  };
  // The fourth move takes a P but is not the member's, so captures holds nothing but the p of the
  // last move. That last move has no answer and makes no pair.
  const mv = [
    move('C', '17', '47'),
    move('n', '10', '22'),
    move('P', '45', '44'),
    move('p', '43', '44', 'P'),
    move('C', '47', '44', 'p'),
  ];
  GameLearn.recordChess({ r: 'win', t: 1, n: 5, mv });
  expect(JSON.parse(keys.get('qnl.gamelearn.v1.123456.chess') ?? '')).toMatchObject({
    first: { '1,7,4,7': 1 },
    targets: { '4,7': 1, '4,4': 2 },
    pieces: { C: 2, P: 1 },
    captures: { p: 1 },
    motifs: { quiet_C: 1, quiet_P: 1, pawn_cross: 1, cap_p: 1 },
    pair: { '1,7,4,7|1,0,2,2': { n: 1, s: 1 }, '4,5,4,4|4,3,4,4': { n: 1, s: 1 } },
    winMotifs: { quiet_C: 1, quiet_P: 1, cap_p: 1 },
  });
});

test('the rarest and oldest habits make room, and a damaged profile goes on with what is left', () => {
  const cells = Array.from({ length: 49 }, (_, i) => `${i % 15},${Math.floor(i / 15)}`);
  // 1,0 is played twice and comes first. The fiftieth game brings the 49th cell, one more than the
  // map holds; of those counted once, 0,0 is the oldest and goes.
  for (const cell of [cells[1], ...cells]) gomoku('lose', cell as string);
  const { targets, lines, games } = kept();
  expect([Object.keys(targets).length, lines.length, games]).toEqual([48, 8, 50]);
  expect([targets['0,0'], targets['1,0']]).toEqual([undefined, 2]);

  // The readable count of 4 survives beside the damaged maps, and the next game makes it 5.
  keys.set(KEY, JSON.stringify({ games: 4, targets: 5, dirs: { h: 'x' } }));
  gomoku('lose', '3,3');
  // A game without moves is not counted, so games stays at 5, which is just enough for the second
  // hint.
  GameLearn.recordGomoku({ r: 'win', t: 1, n: 0, mv: [] });
  expect(kept()).toMatchObject({ games: 5, targets: { '3,3': 1 } });
  expect(GameLearn.hint('gomoku')).toContain('老套路');
  expect(GameLearn.hint('chess')).toBe('');
});
