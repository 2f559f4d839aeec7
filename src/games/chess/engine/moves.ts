import { BLACK, CANNON, CHARIOT, KING, PIECES, RED } from './pieces';
import type { Position } from './position';
import { BOARD, DOWN, LEFT, RIGHT, SQUARES, UP } from './squares';
import { WAYS, WAYS_OF } from './ways';

/**
 * Writes the moves of a side into the list from `start` on and returns where they end. Pieces come in
 * board order and each one's targets in a fixed order, which decides between equal moves. Whether a move
 * leaves the own king attacked is not asked. `quiet`: with the moves that take nothing.
 */
export function generate(
  position: Position,
  side: number,
  quiet: boolean,
  list: Uint16Array,
  start: number,
): number {
  let end = start;
  const first = side === BLACK ? 3 : 0;
  for (let word = 0; word < 3; word++) {
    let bits = position.bits[first + word]!;
    while (bits) {
      const lowest = bits & -bits;
      bits ^= lowest;
      end = generateFrom(position, BOARD[word * 30 + 31 - Math.clz32(lowest)]!, quiet, list, end);
    }
  }
  return end;
}

/** The same for the piece on one square. */
export function generateFrom(
  position: Position,
  from: number,
  quiet: boolean,
  list: Uint16Array,
  start: number,
): number {
  const cells = position.cells;
  const piece = cells[from]!;
  const side = piece & BLACK;
  const kind = piece & 7;
  let end = start;
  if (kind === CHARIOT || kind === CANNON) {
    const leaps = kind === CANNON;
    end = ray(cells, from, RIGHT, side, leaps, quiet, list, end);
    end = ray(cells, from, LEFT, side, leaps, quiet, list, end);
    end = ray(cells, from, DOWN, side, leaps, quiet, list, end);
    return ray(cells, from, UP, side, leaps, quiet, list, end);
  }
  for (let i = WAYS_OF[piece * SQUARES + from]!; WAYS[i] !== 0; i += 2) {
    if (cells[WAYS[i + 1]!] !== 0) continue;
    const to = WAYS[i]!;
    const target = cells[to]!;
    if (target === 0 ? quiet : (target & BLACK) !== side) list[end++] = (from << 8) | to;
  }
  if (kind === KING) {
    const ahead = side === RED ? UP : DOWN;
    let to = from + ahead;
    while (cells[to] === 0) to += ahead;
    if (cells[to] === KING + (side ^ BLACK)) list[end++] = (from << 8) | to;
  }
  return end;
}

/** As far as the line is free; then what a chariot meets, or what stands behind that for a cannon. */
function ray(
  cells: Uint8Array,
  from: number,
  way: number,
  side: number,
  leaps: boolean,
  quiet: boolean,
  list: Uint16Array,
  start: number,
): number {
  let end = start;
  let to = from + way;
  while (cells[to] === 0) {
    if (quiet) list[end++] = (from << 8) | to;
    to += way;
  }
  if (leaps) {
    if (cells[to]! >= PIECES) return end;
    to += way;
    while (cells[to] === 0) to += way;
  }
  const met = cells[to]!;
  if (met < PIECES && (met & BLACK) !== side) list[end++] = (from << 8) | to;
  return end;
}
