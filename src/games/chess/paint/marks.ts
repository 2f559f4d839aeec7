import { nameBadge, takeBackBadge } from '../../shared/board/badges';
import { type Canvas, CORNERS, disc, type Ink, line, type Point } from '../../shared/board/canvas';
import type { Move, Place } from '../engine/squares';
import type { UndoMark } from '../game';
import { type Geometry, spotOf } from './geometry';

export function markSelected(ctx: Canvas, geometry: Geometry, ink: Ink, place: Place): void {
  ctx.strokeStyle = ink('pick');
  ctx.lineWidth = 2.2;
  disc(ctx, ...spotOf(geometry, place), 0.48 * geometry.cell);
  ctx.stroke();
}

/** Where the selected piece can go. What it can take is ringed, for the piece there covers the dot. */
export function markTarget(
  ctx: Canvas,
  geometry: Geometry,
  ink: Ink,
  place: Place,
  isTaken: boolean,
): void {
  const { cell } = geometry;
  const spot = spotOf(geometry, place);
  ctx.fillStyle = ink(isTaken ? 'take' : 'move');
  ctx.strokeStyle = ctx.fillStyle;
  disc(ctx, ...spot, (isTaken ? 0.11 : 0.085) * cell);
  ctx.fill();
  ctx.lineWidth = isTaken ? 2 : 1.1;
  disc(ctx, ...spot, (isTaken ? 0.48 : 0.2) * cell);
  ctx.stroke();
}

export function markLast(ctx: Canvas, geometry: Geometry, ink: Ink, { to }: Move): void {
  const { cell } = geometry;
  const [x, y] = spotOf(geometry, to);
  const arm = 0.22 * cell;
  ctx.strokeStyle = ink('last');
  ctx.lineWidth = 2;
  for (const [i, j] of CORNERS) {
    const corner: Point = [x + i * 0.42 * cell, y + j * 0.42 * cell];
    line(ctx, [corner[0] - i * arm, corner[1]], corner, [corner[0], corner[1] - j * arm]);
  }
}

export function markCheck(ctx: Canvas, geometry: Geometry, ink: Ink, king: Place): void {
  const { cell, height } = geometry;
  const [x, y] = spotOf(geometry, king);
  ctx.strokeStyle = ink('last');
  ctx.lineWidth = 3;
  // A king at home stands closer to the rim than the ring is wide.
  const room = Math.min(y, height - y) - ctx.lineWidth / 2;
  disc(ctx, x, y, Math.min(0.55 * cell, room));
  ctx.stroke();
}

/** The last move of one side in a finished game. Its badge is painted later, over the pieces. */
export function markFinal(
  ctx: Canvas,
  geometry: Geometry,
  ink: Ink,
  move: Move,
  side: 'r' | 'b',
): () => void {
  const { cell } = geometry;
  const colour = ink(side === 'r' ? 'you' : 'her');
  const from = spotOf(geometry, move.from);
  const to = spotOf(geometry, move.to);
  ctx.strokeStyle = colour;
  ctx.lineWidth = 2.4;
  ctx.setLineDash(side === 'r' ? [6, 4] : [5, 4]);
  // It ends at the rim of the piece that stands there.
  arrow(ctx, from, to, { leave: 0.16 * cell, stop: 0.52 * cell, head: 0.22 * cell, spread: 0.55 });
  ctx.lineWidth = 3;
  disc(ctx, ...to, 0.45 * cell);
  ctx.stroke();

  const marked = side === 'r' ? move.from : move.to;
  const [x, y] = spotOf(geometry, marked);
  const aside = (marked.x < 4 ? -0.34 : 0.34) * cell;
  const name = side === 'r' ? '你' : '芷';
  return () => nameBadge(ctx, name, x + aside, y - 0.34 * cell, cell, colour, ink);
}

/** A move that is about to be taken back: an arrow home, a turning badge on the piece. */
export function markUndo(ctx: Canvas, geometry: Geometry, ink: Ink, mark: UndoMark): void {
  const { cell } = geometry;
  const colour = ink(mark.side === 'r' ? 'you' : 'her');
  const [x, y] = spotOf(geometry, mark.to);
  const head = Math.max(5, 0.13 * cell);
  ctx.strokeStyle = colour;
  ctx.lineWidth = 1.7;
  ctx.setLineDash([4, 4]);
  arrow(ctx, [x, y], spotOf(geometry, mark.from), {
    leave: 0.46 * cell,
    stop: 0,
    head,
    spread: 0.5,
  });
  const aside = (mark.to.x < 4 ? -0.36 : 0.36) * cell;
  takeBackBadge(ctx, x + aside, y - 0.36 * cell, cell, colour, ink);
}

interface Arrow {
  /** How far from its start and end the line keeps away. */
  leave: number;
  stop: number;
  head: number;
  spread: number;
}

/** The line in the dashes that are set, its head without. */
function arrow(ctx: Canvas, from: Point, to: Point, { leave, stop, head, spread }: Arrow): void {
  const angle = Math.atan2(to[1] - from[1], to[0] - from[0]);
  const along = ([x, y]: Point, way: number, turn = 0): Point => [
    x + Math.cos(angle + turn) * way,
    y + Math.sin(angle + turn) * way,
  ];
  const tip = along(to, -stop);
  line(ctx, along(from, leave), tip);
  ctx.setLineDash([]);
  line(ctx, along(tip, -head, -spread), tip, along(tip, -head, spread));
}
