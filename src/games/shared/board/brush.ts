import type { Canvas } from './canvas';
import { LETTERS } from './letters';

export type Letter = keyof typeof LETTERS;

const paths = new Map<Letter, Path2D>();

/** One character of the brush face, its ink centred on the point; `size` is its longer side. */
export function letter(
  ctx: Canvas,
  name: Letter,
  x: number,
  y: number,
  size: number,
  colour: string,
): void {
  const path = paths.get(name) ?? new Path2D(LETTERS[name]);
  paths.set(name, path);
  ctx.save();
  ctx.translate(x, y);
  ctx.scale(size / 200, size / 200);
  ctx.fillStyle = colour;
  ctx.strokeStyle = colour;
  ctx.lineWidth = 5;
  ctx.lineJoin = 'round';
  ctx.fill(path);
  // Small sizes need a little more ink.
  ctx.stroke(path);
  ctx.restore();
}
