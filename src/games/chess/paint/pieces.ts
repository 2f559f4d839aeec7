import { type Letter, letter } from '../../shared/board/brush';
import { type Canvas, disc, type Ink, still } from '../../shared/board/canvas';
import { isRed, pieceName } from '../rules';

/** `alpha` and `scale` are for pieces that move, fade or come back. */
export function paintPiece(
  ctx: Canvas,
  piece: string,
  x: number,
  y: number,
  cell: number,
  ink: Ink,
  alpha = 1,
  scale = 1,
): void {
  // An even side keeps the middle on a whole pixel.
  const box = 2 * Math.ceil(cell * 0.55);
  const image = still(`piece ${piece}`, box, box, ink, (to) => {
    to.translate(box / 2, box / 2);
    pieceImage(to, piece, cell, ink);
  });
  ctx.save();
  ctx.globalAlpha *= alpha;
  const side = box * scale;
  ctx.drawImage(image, x - side / 2, y - side / 2, side, side);
  ctx.restore();
}

function pieceImage(ctx: Canvas, piece: string, cell: number, ink: Ink): void {
  const red = isRed(piece);
  const r = 0.42 * cell;
  ctx.fillStyle = ink('shade');
  disc(ctx, 0.05 * cell, 0.1 * cell, r);
  ctx.fill();
  ctx.fillStyle = ink('piece-side');
  disc(ctx, 0, 0.045 * cell, r);
  ctx.fill();
  const lit = ctx.createRadialGradient(-0.35 * r, -0.45 * r, 0.1 * r, 0, 0, r);
  lit.addColorStop(0, ink('piece'));
  lit.addColorStop(1, ink(red ? 'piece-you' : 'piece-her'));
  ctx.fillStyle = lit;
  disc(ctx, 0, 0, r);
  ctx.fill();
  ctx.strokeStyle = ink(red ? 'you' : 'her');
  ctx.lineWidth = 1.6;
  disc(ctx, 0, 0, r - 0.8);
  ctx.stroke();
  // Her inner ring is broad: nobody needs colours to tell the sides apart.
  const [alpha, width, ring] = red ? [0.55, 1, 0.84 * r] : [0.8, 0.16 * r, 0.9 * r];
  ctx.globalAlpha = alpha;
  ctx.lineWidth = width;
  disc(ctx, 0, 0, ring);
  ctx.stroke();
  ctx.globalAlpha = 1;
  letter(ctx, pieceName(piece) as Letter, 0, 0, cell * 0.54, ink(red ? 'you-ink' : 'her-ink'));
}
