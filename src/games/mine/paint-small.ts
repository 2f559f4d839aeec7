import { type Canvas, disc, type Ink, line } from '../shared/board/canvas';
import { BOOM, type Field, FLAG, HIDDEN, OPEN } from './field';
import type { Size } from './paint';
import { flag, mineSign, number } from './signs';

/** Her board lies small beside the member's. */
export function miniSize(windowWidth: number, n: number): Size {
  const w = Math.min(84, Math.max(70, 0.22 * (windowWidth || 360)));
  const cell = Math.floor(w / n);
  return { n, cell, pad: Math.floor((w - cell * n) / 2), w };
}

const HER_GROUNDS = ['her-hidden', 'field-open', 'field-flag', 'her-boom'];

/** Her board: what she has opened and flagged, never a mine. `frozen`: the seconds that she has to wait. */
export function drawMini(
  ctx: Canvas,
  { n, cell, pad, w }: Size,
  ink: Ink,
  { state, num, last }: Field,
  frozen: number,
): void {
  const gap = cell > 5 ? 1 : 0.5;
  const corner = (at: number) => [pad + (at % n) * cell, pad + Math.floor(at / n) * cell] as const;
  ctx.fillStyle = ink('her-field');
  ctx.fillRect(0, 0, w, w);
  for (const [at, shown] of state.entries()) {
    const [x, y] = corner(at);
    const around = num[at] ?? 0;
    ctx.fillStyle = ink(HER_GROUNDS[shown] ?? 'field');
    ctx.fillRect(x + gap / 2, y + gap / 2, cell - gap, cell - gap);
    if (shown === OPEN && around && cell >= 7) {
      number(ctx, around, x, y, cell, Math.max(6, 0.52 * cell), ink);
    }
    if (shown === FLAG) smallFlag(ctx, x, y, cell, ink);
  }
  if (state[last] === OPEN) {
    ctx.strokeStyle = ink('her-last');
    ctx.lineWidth = 1.5;
    ctx.strokeRect(...corner(last), cell, cell);
  }
  if (frozen) veil(ctx, w, ink, frozen);
}

function veil(ctx: Canvas, box: number, ink: Ink, seconds: number): void {
  ctx.fillStyle = ink('frozen');
  ctx.fillRect(0, 0, box, box);
  ctx.fillStyle = ink('piece');
  ctx.textAlign = 'center';
  ctx.font = `700 11px ${ink.font}`;
  ctx.fillText('芷歌被冻结', box / 2, box / 2 - 5);
  ctx.font = `700 16px ${ink.font}`;
  ctx.fillText(`${seconds} 秒`, box / 2, box / 2 + 16);
}

const smallFlag = (ctx: Canvas, x: number, y: number, cell: number, ink: Ink): void =>
  flag(ctx, x, y, cell, ink('her-pole'), ink('her-flag'), Math.max(1, 0.08 * cell));

/** The size of a cell on the two boards of a finished game, which stand side by side. */
export function truthCell(windowWidth: number, w: number): number {
  const box = Math.min(150, Math.max(120, Math.floor(((windowWidth || 360) - 80) / 2)));
  return Math.floor(box / w);
}

const TRUTH_GROUNDS = ['truth-hidden', 'field-open', 'field-flag', 'field-boom'];

/** A finished board with all that lay under it. */
export function drawTruth(
  ctx: Canvas,
  cell: number,
  ink: Ink,
  { w, state, num, mineMap }: Pick<Field, 'w' | 'state' | 'num' | 'mineMap'>,
): void {
  ctx.fillStyle = ink('field');
  ctx.fillRect(0, 0, cell * w, cell * w);
  for (const [at, shown] of state.entries()) {
    const [x, y] = [(at % w) * cell, Math.floor(at / w) * cell];
    const around = num[at] ?? 0;
    const isMine = mineMap[at] === 1;
    ctx.fillStyle = ink(TRUTH_GROUNDS[shown] ?? 'field');
    ctx.fillRect(x + 0.5, y + 0.5, cell - 1, cell - 1);
    if (shown === OPEN && around && cell >= 8) {
      number(ctx, around, x, y, cell, Math.max(7, 0.5 * cell), ink);
    }
    if (shown === BOOM) mineSign(ctx, x, y, cell, 0.2, ink);
    if (shown === HIDDEN) dot(ctx, x, y, cell, isMine, ink);
    if (shown !== FLAG) continue;
    smallFlag(ctx, x - 0.08 * cell, y - 0.08 * cell, cell, ink);
    verdict(ctx, x + 0.74 * cell, y + 0.74 * cell, 0.15 * cell, isMine, ink);
  }
}

/** A mine that nobody found, or a cell that was safe. */
function dot(ctx: Canvas, x: number, y: number, cell: number, isMine: boolean, ink: Ink): void {
  const radius = isMine ? Math.max(1.5, 0.1 * cell) : Math.max(1, 0.06 * cell);
  ctx.fillStyle = ink(isMine ? 'mine-dot' : 'safe-dot');
  disc(ctx, x + cell / 2, y + cell / 2, radius);
  ctx.fill();
}

/** ✓ for a flag on a mine, ✕ for any other. */
function verdict(ctx: Canvas, x: number, y: number, r: number, isRight: boolean, ink: Ink): void {
  ctx.strokeStyle = ink(isRight ? 'right' : 'wrong');
  ctx.lineWidth = Math.max(1, 0.7 * r);
  if (isRight) line(ctx, [x - r, y], [x - r * 0.2, y + r * 0.8], [x + r, y - r]);
  else {
    line(ctx, [x - r, y - r], [x + r, y + r]);
    line(ctx, [x + r, y - r], [x - r, y + r]);
  }
}
