import { type Letter, letter } from './brush';
import { type Canvas, disc, type Ink, line } from './canvas';

const badgeRadius = (cell: number) => Math.max(8, 0.18 * cell);

/** Badges of the outer lines would be cut off at the edge of the board. */
function inside(ctx: Canvas, x: number, y: number, radius: number): readonly [number, number] {
  const width = Number.parseFloat(ctx.canvas.style.width);
  return [Math.min(width - radius - 1, Math.max(radius + 1, x)), Math.max(radius + 1, y)];
}

/** A character on a disc in its side's colour: whose move this was. */
export function nameBadge(
  ctx: Canvas,
  name: Letter,
  x: number,
  y: number,
  cell: number,
  colour: string,
  ink: Ink,
): void {
  const radius = badgeRadius(cell);
  const at = inside(ctx, x, y, radius);
  ctx.fillStyle = colour;
  ctx.strokeStyle = ink('piece');
  ctx.lineWidth = 1.2;
  disc(ctx, ...at, radius);
  ctx.fill();
  ctx.stroke();
  letter(ctx, name, ...at, radius * 1.25, ink('piece'));
}

/** An arrow that turns back: this stone or piece is about to be taken back. */
export function takeBackBadge(
  ctx: Canvas,
  x: number,
  y: number,
  cell: number,
  colour: string,
  ink: Ink,
): void {
  const r = badgeRadius(cell);
  const [cx, cy] = inside(ctx, x, y, r);
  ctx.fillStyle = ink('shade');
  disc(ctx, cx, cy + 1.5, r + 0.5);
  ctx.fill();
  ctx.fillStyle = colour;
  ctx.strokeStyle = ink('piece');
  ctx.lineWidth = 1.3;
  disc(ctx, cx, cy, r);
  ctx.fill();
  ctx.stroke();
  ctx.lineWidth = Math.max(1.6, 0.045 * cell);
  ctx.beginPath();
  ctx.arc(cx, cy + 0.12 * r, 0.42 * r, 0.3 * Math.PI, Math.PI, true);
  ctx.stroke();
  line(
    ctx,
    [cx - 0.7 * r, cy - 0.14 * r],
    [cx - 0.42 * r, cy + 0.16 * r],
    [cx - 0.12 * r, cy - 0.12 * r],
  );
}
