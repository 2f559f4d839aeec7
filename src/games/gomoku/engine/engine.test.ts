/*
 * Tries the engine on small drawings, on random boards and over a whole game. Questions to
 * `chooseMove` go through `ask`, which holds chance and the clock still, so that the same question
 * gets the same answer and no deadline passes.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import {
  type Board,
  boardOf,
  CENTRE,
  cell,
  emptyAt,
  findWinLine,
  findWins,
  type Stone,
  winAt,
  withStone,
} from './board';
import { drawn } from './board.fixture';
import { chooseMove, type Question } from './choose';
import { shapeInfo, winningPoints } from './shapes';

/**
 * From 0.8 up she searches rows of fours and weighs the member's replies; from 1 up, two forking
 * replies cost a point extra.
 */
const HARD = 1.28;
/**
 * Under 0.35 she may overlook a five, and under 0.4 she does not take a fork on sight.
 */
const EASY = 0.26;
/**
 * A chance of 0.99 lies above the thresholds 0.2, 0.22 and 0.28, so she overlooks nothing and
 * takes the best point.
 */
const ask = (board: string | Stone[], more: Partial<Question> = {}, chance = 0.99) =>
  chooseMove(
    {
      moves: typeof board === 'string' ? drawn(board, 4, 4) : board,
      strength: HARD,
      avoidPoint: null,
      learnCtx: null,
      ...more,
    },
    () => chance,
    () => 0,
  );

test.each([
  ['five in a row', 'xxxxx', 5],
  ['six', 'xxxxxx', 6],
  ['a slope', '....x\n...x\n..x\n.x\nx', 5],
  ['four and one', 'xxxx.x', 0],
])('%s is a line of %s stones', (_, board, length) => {
  // Stones are listed row by row, so the first is an end of the line. In `xxxx.x` the run from it
  // stops at the gap after four, which gives an empty line.
  const stones = drawn(board);
  const line = findWinLine(boardOf(stones), stones[0]?.x ?? 0, stones[0]?.y ?? 0, 1);
  expect(line).toHaveLength(length);
});

/** Straight from the definition: a stone is laid, and every free point around it is tried. */
function triedPoints(board: Board, x: number, y: number, v: 1 | 2): string[] {
  return withStone(board, { x, y }, v, () =>
    findWins(board, v)
      .filter((p) => Math.abs(p.x - x) <= 5 && Math.abs(p.y - y) <= 5)
      .map((p) => `${p.x},${p.y}`),
  ).sort();
}

test('winning points that are read off the lines are those that are found by trying', () => {
  // Half of the signs are the member's and a third are free, so that long lines are common.
  const crowded = fc.array(fc.constantFrom(0, 0, 1, 1, 1, 2), { minLength: 225, maxLength: 225 });
  fc.assert(
    fc.property(crowded, fc.nat(14), fc.nat(14), (signs, x, y) => {
      const board = Uint8Array.from(signs);
      if (!emptyAt(board, x, y)) return;
      const read = winningPoints(board, x, y, 1).map((p) => `${p.x},${p.y}`);
      expect(read.sort()).toEqual(triedPoints(board, x, y, 1));
    }),
    { numRuns: 400 },
  );
});

test.each([
  ['an open three, closed further out', 'o.x+x.o', { openThrees: 1, wins: 0 }],
  ['a split three', 'x.+x', { openThrees: 1, wins: 0 }],
  ['a closed four', 'oxx+x.', { openThrees: 0, wins: 1 }],
  ['an open four', '.xx+x.', { openThrees: 0, wins: 2 }],
  ['a split four', 'ox+.xx', { openThrees: 0, wins: 1 }],
  ['five', 'xx+xx', { win: true, wins: 4 }],
])('a stone makes %s', (_, board, shape) => {
  // The plus is drawn as a free cell and the stone is only imagined there: `o.x+x.o` reads as
  // 020111020, which holds the open three 01110.
  expect(shapeInfo(boardOf(drawn(board, 4, 7)), 4 + board.indexOf('+'), 7, 1)).toMatchObject(shape);
});

/** The stone she plays is marked with a plus, one that would be wrong with nothing. */
test.each([
  ['her own five before the block', EASY, 'xoooo+\noxxxx.'],
  ['the first of two fives', HARD, '+oooo.'],
  ['the block of a five', HARD, 'oxxxx+\n..oo..'],
  ['a four before the block of a fork', HARD, 'xooo+\n.....\n.xxx.'],
  ['the point where two threes would meet, at a middling level', 0.76, '+xx\nx\nx'],
])('she plays %s', (_, strength, board) => {
  const rows = board.split('\n');
  const row = rows.findIndex((signs) => signs.includes('+'));
  const column = rows[row]?.indexOf('+') ?? 0;
  expect(ask(board, { strength })).toEqual({ x: 4 + column, y: 4 + row });
});

test('fours that have to be answered are played to their end', () => {
  let stones = drawn('x.......\nooo.....\n....o...\n....o...\n....o...\n.xx....x\nx..x.x..', 3, 3);
  for (let fours = 0; fours < 9; fours++) {
    const hers = ask(stones);
    stones = [...stones, { ...hers, v: 2 }];
    const board = boardOf(stones);
    if (winAt(board, hers.x, hers.y, 2)) return;
    // The member blocks the first five; if there was a second, she completes it on her next turn.
    const answer = findWins(board, 2)[0];
    expect(answer, 'each of her stones threatens five').toBeDefined();
    if (answer) stones.push({ ...answer, v: 1 });
  }
  expect.unreachable('she found no end');
});

test('she begins in the middle, comes back to habits, and leaves alone what was taken back', () => {
  expect(ask([])).toEqual(CENTRE);
  const first: Stone[] = [{ x: 7, y: 7, v: 1 }];
  const usual = ask(first, { strength: 0.76 });
  // The habit is worth (2.4 + 4.2) × 1100 = 7260 at 9,9, more than the 1400 × 1.212 ≈ 1697 for
  // blocking right beside the stone. It counts from two games on.
  const learnCtx = { games: 2, targets: { '9,9': 1 }, winTargets: { '9,9': 1 }, dirs: {} };
  expect(ask(first, { strength: 0.76, learnCtx })).toEqual({ x: 9, y: 9 });
  expect(ask(first, { strength: 0.76, learnCtx: { ...learnCtx, games: 1 } })).toEqual(usual);
  expect(ask(first, { strength: 0.76, avoidPoint: usual })).not.toEqual(usual);
});

test('at the easy level she now and then overlooks a five', () => {
  const four = 'oxxxx+\n......\n......';
  expect(ask(four, { strength: EASY })).toEqual({ x: 9, y: 4 });
  // 0.1 is under 0.2, so the five is overlooked, and under 0.28, so `pick` passes over the block,
  // which still scores highest.
  expect(ask(four, { strength: EASY }, 0.1)).not.toEqual({ x: 9, y: 4 });
});

test('a whole game stays legal', () => {
  const stones: Stone[] = [];
  const board = new Uint8Array(225);
  for (let turn = 0; turn < 60; turn++) {
    const v = turn % 2 ? 2 : 1;
    // `chooseMove` plays as 2 whoever asks, so the colours are swapped on the turns of side 1.
    const seen = stones.map(
      (stone): Stone => ({ ...stone, v: v === 2 ? stone.v : stone.v === 1 ? 2 : 1 }),
    );
    const { x, y } = ask(seen, { strength: v === 2 ? HARD : 0.76 });
    expect(emptyAt(board, x, y)).toBe(true);
    board[cell(x, y)] = v;
    stones.push({ x, y, v });
    if (winAt(board, x, y, v)) break;
  }
});
