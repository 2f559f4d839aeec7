/*
 * Plays the computer's side, 'b', on hand-made boards and from the opening position, and checks
 * the moves `aiChoose` returns. `ask` fills in a mid-game question and `keyOf` reduces the answer
 * to a from>to key. Clock and dice are passed in as functions, so time and chance are under the
 * test's control.
 */
import { expect, test } from 'vitest';
import { other, type Piece, type Side } from './animals';
import { applyMove, type Board, cellOf, setupBoard } from './board';
import { aiChoose, type Question } from './choose';
import { evaluate } from './evaluate';
import type { LevelKey } from './levels';
import { allMoves, type Move, moveKey } from './moves';
import { INF, negamax } from './search';

const ask = (question: Partial<Question> = {}): Question => ({
  board: setupBoard(),
  side: 'b',
  level: 'easy',
  moveCount: 9,
  avoidAiKey: '',
  recentOpenings: [],
  habits: {},
  ...question,
});
/**
 * The clock stands still, so `now() + level.time` stays ahead and depth ends the search, not time.
 */
const stopped = () => 0;
const empty = (): (Piece | '')[] => Array(63).fill('');
/**
 * 0.99 lies above every level's `pick` and `openPick`, so the best-scored move is played, not a
 * varied one.
 */
const keyOf = (question: Question, random = () => 0.99) => {
  const choice = aiChoose(question, stopped, random);
  return choice && moveKey(choice.move);
};

test('at every level she walks into an open den', () => {
  const board = empty();
  board[cellOf(3, 7)] = 'bC';
  board[cellOf(4, 7)] = 'rE';
  for (const level of ['easy', 'normal', 'hard', 'nightmare'] satisfies LevelKey[]) {
    expect(keyOf(ask({ board, level }))).toBe('52>59');
  }
});

// The cat needs three steps to the den: 38>45>52>59. Cornered at 0 beside an elephant it cannot
// take, it has only 0>7.
test('she looks no further once the end is certain, or only one move is left', () => {
  const open = empty();
  open[cellOf(3, 5)] = 'bC';
  open[cellOf(0, 0)] = 'rE';
  expect(keyOf(ask({ board: open, level: 'nightmare' }))).toBe('38>45');
  const cornered = empty();
  cornered[cellOf(0, 0)] = 'bC';
  cornered[cellOf(1, 0)] = 'rE';
  cornered[cellOf(6, 8)] = 'rT';
  expect(keyOf(ask({ board: cornered, level: 'nightmare' }))).toBe('0>7');
});

// Easy looks two plies deep: the move, then a search of depth 1. `exact` repeats that with a full
// window, so its scores are true values, not bounds. The limit of 100 is easy's `variety`,
// unscaled because `moveCount` is 9.
test('what a lively move costs is what it may cost', () => {
  const exact = (board: Board, side: Side, move: Move) => {
    const search = { now: stopped, searchDeadline: 0, nodes: 0, stopped: false, habits: {} };
    return -negamax(search, applyMove(board, move), other(side), 1, -INF, INF, 1);
  };
  let board = setupBoard();
  let side: Side = 'r';
  for (let ply = 0; ply < 60; ply++) {
    const moves = allMoves(board, side);
    if (side === 'b' && ply > 5) {
      const best = Math.max(...moves.map((move) => exact(board, 'b', move)));
      for (const place of [0, 0.3, 0.6, 0.99]) {
        // The first draw, 0, is below `pick` and opens the pool; the second chooses the place in
        // it, so 0.6 of five moves gives index 3.
        const draws = [0, place];
        const choice = aiChoose(ask({ board }), stopped, () => draws.shift() ?? 0);
        expect(choice && exact(board, 'b', choice.move)).toBeGreaterThanOrEqual(best - 100);
      }
    }
    const move = moves[(ply * 7) % moves.length];
    if (!move) break;
    board = applyMove(board, move);
    side = other(side);
  }
});

// With random at 0 the first fresh move is taken, so only the growing `recentOpenings` can make
// the games differ.
test('she begins her games in different ways', () => {
  const recentOpenings: string[] = [];
  for (let game = 0; game < 4; game++) {
    const choice = aiChoose(ask({ moveCount: 1, recentOpenings }), stopped, () => 0);
    if (choice?.isOpening) recentOpenings.push(moveKey(choice.move));
  }
  expect(new Set(recentOpenings).size).toBe(4);
});

test('she does not repeat what was taken back, as long as she can do something else', () => {
  const first = keyOf(ask());
  expect(keyOf(ask({ avoidAiKey: first ?? '' }))).not.toBe(first);
  const board = empty();
  board[0] = 'bC';
  board[7] = 'rE';
  // From 0 the cat can only go to 1, since the elephant holds 7; with no other move left, the
  // avoided one is allowed.
  expect(keyOf(ask({ board, avoidAiKey: '0>1' }))).toBe('0>1');
});

test('without time she plays the most promising move, without moves none', () => {
  const board = empty();
  board[cellOf(0, 0)] = 'bE';
  board[cellOf(1, 0)] = 'rT';
  board[cellOf(6, 8)] = 'rL';
  let time = 0;
  // Each reading adds 1000 ms: the first sets the deadline at 1180, the next is already past it.
  const choice = aiChoose(
    ask({ board }),
    () => (time += 1000),
    () => 0,
  );
  expect(choice && moveKey(choice.move)).toBe('0>1');
  expect(keyOf(ask({ board: empty() }))).toBeNull();
});

test('both sides see the same position, and her eye is on the favourites of the member', () => {
  const start = setupBoard();
  expect(evaluate(start, 'r', {})).toBeCloseTo(0);
  // Thirty lion moves would add 90, but the bonus stops at 80. Two add 6 to red's lion, which
  // counts against 'b'.
  expect(evaluate(start, 'r', { L: 30 })).toBeCloseTo(80);
  expect(evaluate(start, 'b', { L: 2 })).toBeCloseTo(-6);
});
