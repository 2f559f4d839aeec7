import { expect, test } from 'vitest';
import { findPicture } from './letterbox';

/** A bright picture of 80 × 50 between black bars of so many rows and columns. */
function sample({ top = 0, bottom = 0, left = 0, right = 0 }) {
  const [width, height] = [80, 50];
  const data = new Uint8ClampedArray(4 * width * height);
  for (let y = top; y < height - bottom; y++) {
    data.fill(200, 4 * (y * width + left), 4 * (y * width + width - right));
  }
  return { data, width, height };
}

test('black bars around a film are cut away, but no dark scene', () => {
  const rows: [string, Parameters<typeof sample>[0], ReturnType<typeof findPicture>][] = [
    [
      'thick at the top, thin below',
      { top: 8, bottom: 2 },
      { x: 0, y: 160, width: 1600, height: 800 },
    ],
    ['thin ones', { top: 7, bottom: 7 }, null],
    ['at the sides', { left: 20, right: 20 }, { x: 400, y: 0, width: 800, height: 1000 }],
    ['a first frame that is black', { top: 50 }, 'dark'],
    ['hardly anything to see', { top: 24, bottom: 23 }, 'dark'],
  ];
  for (const [what, bars, picture] of rows) {
    expect(findPicture(sample(bars), 1600, 1000), what).toEqual(picture);
  }
});
