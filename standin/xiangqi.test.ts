import { expect, test } from 'vitest';
import { blackMove } from './xiangqi';

test('black takes the cannon that took a horse', () => {
  expect(blackMove(['b2b9'], false)).toBe('a9b9');
});
