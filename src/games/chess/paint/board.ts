import { type Canvas, type Ink, still } from '../../shared/board/canvas';
import type { Move, Place } from '../engine/squares';
import type { UndoMark } from '../game';
import { type Geometry, spotOf } from './geometry';
import { paintGround } from './ground';
import { markCheck, markFinal, markLast, markSelected, markTarget, markUndo } from './marks';
import { paintPiece } from './pieces';

/** What there is to see, as plain data. */
export interface Picture {
  board: readonly string[];
  selected: Place | null;
  targets: readonly Place[];
  last: Move | undefined;
  /** The last moves of both sides, once the game is over. */
  finalHers: Move | undefined;
  finalMine: Move | undefined;
  /** The king that is attacked. */
  checked: Place | null;
  undo: readonly UndoMark[];
  /** Pieces that an effect paints instead. */
  hidden: readonly Place[];
}

/** Later layers cover earlier ones. `effects` paints between the pieces and the marks over them. */
export function paintBoard(
  ctx: Canvas,
  geometry: Geometry,
  ink: Ink,
  picture: Picture,
  effects?: () => void,
): void {
  const { cell, width, height } = geometry;
  const ground = still('chess', width, height, ink, (to) => paintGround(to, geometry, ink));
  ctx.drawImage(ground, 0, 0, width, height);
  ctx.lineCap = 'round';
  ctx.lineJoin = 'round';

  const { board, selected, targets, last, finalHers, finalMine } = picture;
  if (selected) markSelected(ctx, geometry, ink, selected);
  for (const place of targets) {
    markTarget(ctx, geometry, ink, place, Boolean(board[place.y * 9 + place.x]));
  }
  if (last) markLast(ctx, geometry, ink, last);
  const badges = [
    finalHers && markFinal(ctx, geometry, ink, finalHers, 'b'),
    finalMine && markFinal(ctx, geometry, ink, finalMine, 'r'),
  ];

  const hidden = new Set(picture.hidden.map(({ x, y }) => y * 9 + x));
  for (const [i, piece] of board.entries()) {
    if (!piece || hidden.has(i)) continue;
    const spot = spotOf(geometry, { x: i % 9, y: Math.floor(i / 9) });
    paintPiece(ctx, piece, ...spot, cell, ink);
  }
  for (const badge of badges) badge?.();
  effects?.();
  if (picture.checked) markCheck(ctx, geometry, ink, picture.checked);
  for (const mark of picture.undo) markUndo(ctx, geometry, ink, mark);
}
