import { expect, test } from 'vitest';
import { boardSize, cellAt } from './paint';

test.each([
  ['a small phone', 328, 640, 16, { cell: 19, pad: 10, w: 324 }],
  ['its small board', 328, 640, 9, { cell: 34, pad: 9, w: 324 }],
  ['half a screen', 150, 300, 16, { cell: 14, pad: 8, w: 240 }],
  ['a tablet', 900, 1200, 16, { cell: 25, pad: 10, w: 420 }],
])('the board on %s', (_, host, high, n, size) => {
  expect(boardSize(host, high, n)).toEqual({ n, ...size });
});

test('a finger beside the cells meets none', () => {
  const size = boardSize(328, 640, 16);
  const cells = [9, 10, 313, 314].map((at) => cellAt(size, at, 160));
  expect(cells).toEqual([null, 112, 127, null]);
  expect(cellAt(size, 160, 5)).toBeNull();
});
