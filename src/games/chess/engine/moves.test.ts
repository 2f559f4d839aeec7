import { expect, test } from 'vitest';
import { BOARDS, cells } from './boards.fixture';
import { legalMoves } from './legal';
import { RED } from './pieces';
import { Position } from './position';

function count(position: Position, depth: number): number {
  const moves = legalMoves(position, position.side);
  if (depth === 1) return moves.length;
  return moves.reduce((sum, move) => {
    const taken = position.make(move);
    const below = count(position, depth - 1);
    position.unmake(move, taken);
    return sum + below;
  }, 0);
}

/** How many games of one, two and three plies there are. One wrong move anywhere changes them. */
test.each([
  ['the start', BOARDS.start, [44, 1_920, 79_666]],
  ['a middle game in check', BOARDS.middle, [38, 1_128, 43_929]],
  ['horses around a bare king', BOARDS.horses, [7, 281, 8_620]],
  ['a king in the open', BOARDS.open, [25, 424, 9_850]],
  ['a cannon behind two horses', BOARDS.pinned, [28, 516, 14_808]],
])('all moves from %s', (_, board, expected) => {
  const position = new Position(cells(board), RED);
  const before = JSON.stringify(position);
  expect([1, 2, 3].map((depth) => count(position, depth))).toEqual(expected);
  expect(JSON.stringify(position)).toBe(before);
});
