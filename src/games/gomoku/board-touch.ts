import { closest } from '../../core/dom';
import { boardSizes } from './board-view';
import type { Point } from './engine/board';
import { crossingAt } from './paint';

/** A second touch within this time (ms), and the click that follows a touch, is the same touch. */
const SAME_TOUCH = 400;
const BOARD = '#gmBoard';

/** Stones are placed as the finger leaves the board, for as long as the layer is open. */
export function bindBoard(
  layer: HTMLElement,
  left: AbortSignal,
  tap: (crossing: Point) => void,
): void {
  let lastTap = Number.NEGATIVE_INFINITY;
  const isNew = ({ timeStamp }: Event) => timeStamp - lastTap >= SAME_TOUCH;

  layer.addEventListener(
    'touchend',
    (event) => {
      const board = closest(event.target, BOARD);
      const touch = event.touches[0] ?? event.changedTouches[0];
      if (!board || !touch) return;
      if (event.cancelable) event.preventDefault();
      if (!isNew(event)) return;
      lastTap = event.timeStamp;
      tap(crossing(board, touch));
    },
    { signal: left },
  );
  layer.addEventListener(
    'click',
    (event) => {
      const board = closest(event.target, BOARD);
      if (board && isNew(event)) tap(crossing(board, event));
    },
    { signal: left },
  );
}

/** The point of the board under a touch, also when the board is shown larger or smaller than drawn. */
function crossing(board: HTMLElement, at: { clientX: number; clientY: number }): Point {
  const shown = board.getBoundingClientRect();
  const sizes = boardSizes();
  const scale = shown.width / sizes.side || 1;
  return crossingAt((at.clientX - shown.left) / scale, (at.clientY - shown.top) / scale, sizes);
}
