import { boardGeometry, carry, putDown } from './board-view';
import type { Place } from './engine/squares';
import { game } from './game';
import { placeAt } from './paint/geometry';
import { isPlayersTurn, tap } from './player-turn';
import { at, isRed, samePlace } from './rules';

/** A finger that goes further (px) carries the piece, or scrolls the page: it does not tap. */
const TAP_REACH = 9;

interface Grip {
  /** Which finger: another one on the board changes nothing. */
  id: number;
  x: number;
  y: number;
  /** The player's own piece under the finger. */
  piece: Place | null;
  isCarrying: boolean;
}

let grip: Grip | null = null;

/** Pieces go from point to point by two taps, or are carried there. */
export function bindTouch(canvas: HTMLCanvasElement): void {
  grip = null;
  canvas.onpointerdown = (event) => {
    if (grip?.isCarrying) return;
    const { pointerId: id, clientX: x, clientY: y } = event;
    const place = point(canvas, event);
    const isOwn = place && isPlayersTurn() && isRed(at(place.x, place.y));
    grip = { id, x, y, piece: isOwn ? place : null, isCarrying: false };
  };
  // The page would scroll away under a piece that is carried.
  canvas.ontouchstart = (event) => {
    if (grip?.piece && event.cancelable) event.preventDefault();
  };
  canvas.onpointermove = (event) => {
    if (grip?.id !== event.pointerId || !hasLeft(grip, event)) return;
    if (!grip.piece || !isPlayersTurn()) {
      letGo();
      return;
    }
    if (!grip.isCarrying) {
      grip.isCarrying = true;
      canvas.setPointerCapture(event.pointerId);
      if (!game.selected || !samePlace(game.selected, grip.piece)) tap(grip.piece);
    }
    carry(grip.piece, spot(canvas, event), point(canvas, event));
  };
  canvas.onpointerup = (event) => {
    if (grip?.id !== event.pointerId) return;
    const place = point(canvas, event);
    const isDropped = grip.isCarrying && grip.piece && place && !samePlace(place, grip.piece);
    if (place && (isDropped || !grip.isCarrying)) tap(place);
    letGo();
  };
  canvas.onpointercancel = ({ pointerId }) => {
    if (grip?.id === pointerId) letGo();
  };
}

function letGo(): void {
  if (grip?.isCarrying) putDown();
  grip = null;
}

const hasLeft = (from: Grip, event: PointerEvent): boolean =>
  from.isCarrying || Math.hypot(event.clientX - from.x, event.clientY - from.y) > TAP_REACH;

/** Where the finger is, in the pixels in which the board is drawn. */
function spot(canvas: HTMLCanvasElement, event: PointerEvent): readonly [number, number] {
  const shown = canvas.getBoundingClientRect();
  const scale = (boardGeometry()?.width ?? shown.width) / (shown.width || 1);
  return [(event.clientX - shown.left) * scale, (event.clientY - shown.top) * scale];
}

function point(canvas: HTMLCanvasElement, event: PointerEvent): Place | null {
  const geometry = boardGeometry();
  return geometry ? placeAt(geometry, ...spot(canvas, event)) : null;
}
