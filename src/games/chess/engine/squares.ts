/**
 * The board as the engine sees it: one row of numbers with a rim of two cells, so that a step off the
 * board always lands on the rim. Two neighbouring rows share the rim between them.
 */
const STRIDE = 11;
export const SQUARES = STRIDE * 14;

export const RIGHT = 1;
export const LEFT = -1;
export const DOWN = STRIDE;
export const UP = -STRIDE;

export const squareAt = (x: number, y: number) => (y + 2) * STRIDE + x + 2;
export const fileOf = (square: number) => (square % STRIDE) - 2;
export const rankOf = (square: number) => Math.floor(square / STRIDE) - 2;

/** The squares of the board from the top left to the bottom right, rank by rank. */
export const BOARD: readonly number[] = Array.from({ length: 90 }, (_, cell) =>
  squareAt(cell % 9, Math.floor(cell / 9)),
);

/** A move is one number: where from and where to. */
const moveOf = (from: number, to: number) => (from << 8) | to;
const fromOf = (move: number) => move >> 8;
const toOf = (move: number) => move & 255;
export const MOVES = SQUARES << 8;

/** Places and moves as the page knows them: files from the left, ranks from the top. */
export interface Place {
  x: number;
  y: number;
}
export interface Move {
  from: Place;
  to: Place;
}
export const placeOf = (square: number): Place => ({ x: fileOf(square), y: rankOf(square) });
export const plainMove = (move: number): Move => ({
  from: placeOf(fromOf(move)),
  to: placeOf(toOf(move)),
});
export const numberOf = ({ from, to }: Move): number =>
  moveOf(squareAt(from.x, from.y), squareAt(to.x, to.y));
