import { expect, test } from 'vitest';
import { blackMove } from './xiangqi';

test.each([
  ['takes the cannon that took a horse', ['b2b9'], 'a9b9'],
  ['guards the pawn that a cannon looks at', ['h2e2'], 'b9c7'],
])('black %s', (_, history, move) => {
  expect(blackMove(history)).toBe(move);
});
