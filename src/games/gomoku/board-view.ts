import { byId } from '../../core/markup/dom';
import { inkOf, sized } from '../shared/board/canvas';
import { gomokuHistory } from './history';
import { paintBoard, type Scene, type Sizes, sizesFor } from './paint';
import { gomokuState as game } from './state';

export const boardSizes = (): Sizes => sizesFor(window.innerWidth);

/** Draws whichever board is on the screen: the one that is played on, or one of the past. */
export function drawBoards(): void {
  const live = byId('gmBoard', HTMLCanvasElement);
  if (live) {
    draw(live, {
      stones: game.moves,
      winLine: game.record?.line ?? [],
      last: game.moves.at(-1) ?? null,
      hers: game.over ? (game.moves.filter(({ v }) => v === 2).at(-1) ?? null) : null,
      undoMarks: game.undoMarks,
    });
  }
  const past = byId('gmBoardDetail', HTMLCanvasElement);
  const record = past && gomokuHistory()[game.replayed];
  if (past && record?.mv) {
    draw(past, { stones: record.mv, winLine: record.line, last: record.mv.at(-1) ?? null });
  }
}

function draw(canvas: HTMLCanvasElement, scene: Scene): void {
  const sizes = boardSizes();
  paintBoard(sized(canvas, sizes.side), sizes, inkOf(canvas), scene);
}
