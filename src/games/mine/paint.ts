import { type Canvas, disc, type Ink } from '../shared/board/canvas';
import { BOOM, type Field, FLAG, HIDDEN, OPEN } from './field';
import { flag, frame, mineSign, number, tile } from './signs';

/** How a board lies on its canvas, in display pixels. */
export interface Size {
  /** Cells a side. */
  n: number;
  cell: number;
  pad: number;
  /** The whole side. */
  w: number;
}

/** `host`: the width of what the board stands in, `high`: the height of the window. */
export function boardSize(host: number, high: number, n: number): Size {
  const room = Math.min(420, Math.max(240, host - 4), Math.max(240, Math.floor(0.56 * high)));
  const cell = Math.max(14, Math.floor((room - 14) / n));
  const pad = Math.max(1, Math.floor((room - cell * n) / 2));
  return { n, cell, pad, w: cell * n + 2 * pad };
}

/** The cell at a point of the board; null on its edge. */
export function cellAt({ n, cell, pad }: Size, x: number, y: number): number | null {
  const column = Math.floor((x - pad) / cell);
  const row = Math.floor((y - pad) / cell);
  return Math.min(column, row) < 0 || Math.max(column, row) >= n ? null : row * n + column;
}

/** ms in which a ring runs outward from a mine. */
export const BLAST = 750;
const GROUNDS = ['field-hidden', 'field-open', 'field-flag', 'field-boom'];

/** The member's board. `age`: how long ago (ms) the last mine went off. */
export function drawBoard(ctx: Canvas, size: Size, ink: Ink, field: Field, age: number): void {
  const { n, cell, pad, w } = size;
  const corner = (at: number) => [pad + (at % n) * cell, pad + Math.floor(at / n) * cell] as const;
  ctx.fillStyle = ink('field');
  ctx.fillRect(0, 0, w, w);
  for (const at of field.state.keys()) drawMark(ctx, ...corner(at), cell, ink, field, at);
  if (age < BLAST) blast(ctx, ...corner(field.last), cell, age / BLAST, ink);
}

function drawMark(
  ctx: Canvas,
  x: number,
  y: number,
  cell: number,
  ink: Ink,
  { state, num }: Field,
  at: number,
): void {
  const shown = state[at] ?? HIDDEN;
  const around = num[at] ?? 0;
  ctx.fillStyle = ink(GROUNDS[shown] ?? 'field');
  tile(ctx, x, y, cell);
  ctx.fill();
  if (shown === OPEN && around) number(ctx, around, x, y, cell, Math.max(11, 0.48 * cell), ink);
  if (shown === HIDDEN || shown === FLAG) frame(ctx, x, y, cell, ink('field-edge'), 1);
  if (shown === FLAG) flag(ctx, x, y, cell, ink('flag-pole'), ink('flag'), 1.2);
  if (shown !== BOOM) return;
  mineSign(ctx, x, y, cell, 0.22, ink);
  ctx.fillStyle = ink('boom');
  disc(ctx, x + cell / 2, y + cell / 2, 0.09 * cell);
  ctx.fill();
  frame(ctx, x, y, cell, ink('boom'), 2);
}

/** `age`: 0 as the mine goes off, 1 when the ring has gone. */
function blast(ctx: Canvas, x: number, y: number, cell: number, age: number, ink: Ink): void {
  const [cx, cy] = [x + cell / 2, y + cell / 2];
  ctx.save();
  ctx.globalAlpha = 0.35 - 0.25 * age;
  ctx.fillStyle = ink('blast-glow');
  disc(ctx, cx, cy, cell * (0.3 + 0.5 * age));
  ctx.fill();
  ctx.globalAlpha = 0.85 - 0.55 * age;
  ctx.strokeStyle = ink('blast');
  ctx.lineWidth = 2.5;
  disc(ctx, cx, cy, cell * (0.35 + 0.85 * age));
  ctx.stroke();
  ctx.restore();
}
