import type { Point } from '../../shared/board/canvas';
import type { Place } from '../engine/squares';

/** The board in display pixels: the rim around the lines, and the way from line to line. */
export interface Geometry {
  pad: number;
  cell: number;
  width: number;
  height: number;
}

/** A window 390 wide gives a board of 348 × 387. */
export function geometryFor(windowWidth: number): Geometry {
  const room = Math.min(360, Math.max(300, windowWidth - 40));
  const pad = Math.round(room * 0.055);
  const cell = Math.floor((room - 2 * pad) / 8);
  return { pad, cell, width: 8 * cell + 2 * pad, height: 9 * cell + 2 * pad };
}

export const spotOf = ({ pad, cell }: Geometry, { x, y }: Place): Point => [
  pad + x * cell,
  pad + y * cell,
];

/** The nearest crossing of lines; null off the board. */
export function placeAt({ pad, cell }: Geometry, x: number, y: number): Place | null {
  const place = { x: Math.round((x - pad) / cell), y: Math.round((y - pad) / cell) };
  return place.x >= 0 && place.x <= 8 && place.y >= 0 && place.y <= 9 ? place : null;
}
