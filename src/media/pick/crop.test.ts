import { expect, test } from 'vitest';
import { type Crop, cropOf, cutOf, placeOf, settled } from './crop';

const round = (numbers: object) =>
  Object.fromEntries(Object.entries(numbers).map(([name, value]) => [name, Math.round(value)]));

test('the picture covers its frame, however it is dragged and zoomed', () => {
  const face = cropOf({ width: 300, height: 300 }, { width: 1000, height: 500 });
  const far: Partial<Crop> = { pan: { x: -9999, y: 70 } };
  const rows: [Crop, place: number[], cut: number[]][] = [
    [face, [-150, 0, 600, 300], [250, 0, 500, 500]],
    [settled(face, far), [-300, 0, 600, 300], [500, 0, 500, 500]],
    [settled(face, { zoom: 240 }), [-570, -210, 1440, 720], [396, 146, 208, 208]],
    // Back at the start every direction without room is in the middle again.
    [
      settled(settled(settled(face, { zoom: 240 }), far), { zoom: 100 }),
      [-300, 0, 600, 300],
      [500, 0, 500, 500],
    ],
    // What went beyond the edge does not have to be dragged back first.
    [
      settled(settled(face, far), { pan: { x: -149, y: 0 } }),
      [-299, 0, 600, 300],
      [498, 0, 500, 500],
    ],
    [
      cropOf({ width: 300, height: 169 }, { width: 900, height: 1600 }),
      [0, -182, 300, 533],
      [0, 547, 900, 507],
    ],
  ];
  for (const [crop, place, cut] of rows) {
    const { left, top, width, height } = round(placeOf(crop));
    expect([left, top, width, height]).toEqual(place);
    const part = round(cutOf(crop));
    expect([part.x, part.y, part.width, part.height]).toEqual(cut);
  }
});
