import { letter } from '../../shared/board/brush';
import { type Canvas, CORNERS, type Ink, line } from '../../shared/board/canvas';
import { wood } from '../../shared/board/wood';
import type { Geometry } from './geometry';

/** Wood, lines, the river and the two palaces. */
export function paintGround(ctx: Canvas, geometry: Geometry, ink: Ink): void {
  const { pad, cell, width, height } = geometry;
  const at = (n: number) => pad + n * cell;
  wood(ctx, width, height, ink);
  ctx.lineCap = 'round';
  ctx.lineJoin = 'round';

  ctx.strokeStyle = ink('line');
  ctx.lineWidth = 1;
  for (let y = 0; y < 10; y++) line(ctx, [at(0), at(y)], [at(8), at(y)]);
  for (let x = 1; x < 8; x++) {
    line(ctx, [at(x), at(0)], [at(x), at(4)]);
    line(ctx, [at(x), at(5)], [at(x), at(9)]);
  }
  for (const x of [0, 8]) line(ctx, [at(x), at(0)], [at(x), at(9)]);
  for (const y of [0, 7]) {
    line(ctx, [at(3), at(y)], [at(5), at(y + 2)]);
    line(ctx, [at(5), at(y)], [at(3), at(y + 2)]);
  }
  for (const x of [1, 7]) for (const y of [2, 7]) cannonMark(ctx, at(x), at(y), cell);

  ctx.strokeStyle = ink('line-soft');
  ctx.lineWidth = 1.2;
  for (const y of [4, 5]) line(ctx, [at(0), at(y)], [at(8), at(y)]);
  for (const [name, x] of [
    ['楚', 1.45],
    ['河', 2.55],
    ['汉', 5.45],
    ['界', 6.55],
  ] as const) {
    letter(ctx, name, at(x), at(4.5), cell * 0.5, ink('wood-text'));
  }
  ctx.strokeStyle = ink('line');
  ctx.lineWidth = 1.6;
  ctx.strokeRect(at(0) - 4, at(0) - 4, 8 * cell + 8, 9 * cell + 8);
}

function cannonMark(ctx: Canvas, x: number, y: number, cell: number): void {
  const [near, far] = [0.13 * cell, 0.23 * cell];
  for (const [i, j] of CORNERS) {
    line(
      ctx,
      [x + i * far, y + j * near],
      [x + i * near, y + j * near],
      [x + i * near, y + j * far],
    );
  }
}
