import { BLACK, CANNON, CHARIOT, KING, RED } from './pieces';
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
  if (kind === CHARIOT) {
    end = slide(cells, from, RIGHT, side, quiet, list, end);
    end = slide(cells, from, LEFT, side, quiet, list, end);
    end = slide(cells, from, DOWN, side, quiet, list, end);
    return slide(cells, from, UP, side, quiet, list, end);
  }
  if (kind === CANNON) {
    end = leap(cells, from, RIGHT, side, quiet, list, end);
    end = leap(cells, from, LEFT, side, quiet, list, end);
    end = leap(cells, from, DOWN, side, quiet, list, end);
    return leap(cells, from, UP, side, quiet, list, end);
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

/** The ray of a chariot. */
function slide(
  cells: Uint8Array,
  from: number,
  way: number,
  side: number,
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
  const met = cells[to]!;
  if (met < 16 && (met & BLACK) !== side) list[end++] = (from << 8) | to;
  return end;
}

/** The ray of a cannon: what it takes stands behind exactly one piece. */
function leap(
  cells: Uint8Array,
  from: number,
  way: number,
  side: number,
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
  if (cells[to]! > 15) return end;
  to += way;
  while (cells[to] === 0) to += way;
  const met = cells[to]!;
  if (met < 16 && (met & BLACK) !== side) list[end++] = (from << 8) | to;
  return end;
}
