import { type Canvas, disc, type Ink, line } from '../shared/board/canvas';

/** What stands in a cell, on boards of every size. `x` and `y` are its upper left corner. */
export function tile(ctx: Canvas, x: number, y: number, cell: number): void {
  const [side, r] = [cell - 2, Math.min(4, cell * 0.12)];
  const [left, top] = [x + 1, y + 1];
  ctx.beginPath();
  ctx.moveTo(left + r, top);
  ctx.arcTo(left + side, top, left + side, top + side, r);
  ctx.arcTo(left + side, top + side, left, top + side, r);
  ctx.arcTo(left, top + side, left, top, r);
  ctx.arcTo(left, top, left + side, top, r);
  ctx.closePath();
}

export function frame(
  ctx: Canvas,
  x: number,
  y: number,
  cell: number,
  colour: string,
  width: number,
): void {
  ctx.strokeStyle = colour;
  ctx.lineWidth = width;
  tile(ctx, x, y, cell);
  ctx.stroke();
}

/** How many mines lie around, in the middle of its cell; `size` in pixels. */
export function number(
  ctx: Canvas,
  value: number,
  x: number,
  y: number,
  cell: number,
  size: number,
  ink: Ink,
): void {
  const px = Math.round(size);
  ctx.fillStyle = ink(`num-${value}`);
  ctx.font = `700 ${px}px ${ink.font}`;
  ctx.textAlign = 'center';
  ctx.fillText(String(value), x + cell / 2, y + cell / 2 + 0.36 * px);
}

export function flag(
  ctx: Canvas,
  x: number,
  y: number,
  cell: number,
  pole: string,
  cloth: string,
  width: number,
): void {
  ctx.strokeStyle = pole;
  ctx.lineWidth = width;
  ctx.lineCap = 'round';
  line(ctx, [x + 0.3 * cell, y + 0.78 * cell], [x + 0.3 * cell, y + 0.25 * cell]);
  ctx.fillStyle = cloth;
  ctx.beginPath();
  ctx.moveTo(x + 0.32 * cell, y + 0.25 * cell);
  ctx.lineTo(x + 0.68 * cell, y + 0.36 * cell);
  ctx.lineTo(x + 0.32 * cell, y + 0.47 * cell);
  ctx.fill();
}

/** `size`: the radius of its body, as a part of the cell. */
export function mineSign(
  ctx: Canvas,
  x: number,
  y: number,
  cell: number,
  size: number,
  ink: Ink,
): void {
  const [cx, cy] = [x + cell / 2, y + cell / 2];
  const [near, far] = [size * cell, 1.52 * size * cell];
  ctx.strokeStyle = ink('mine-line');
  ctx.lineWidth = Math.max(1.1, 0.055 * cell);
  ctx.lineCap = 'round';
  disc(ctx, cx, cy, near);
  ctx.stroke();
  for (let spike = 0; spike < 8; spike++) {
    const [dx, dy] = [Math.cos((spike * Math.PI) / 4), Math.sin((spike * Math.PI) / 4)];
    line(ctx, [cx + dx * near, cy + dy * near], [cx + dx * far, cy + dy * far]);
  }
}
