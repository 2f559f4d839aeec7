import {
  ADVISOR,
  BLACK,
  CANNON,
  CHARIOT,
  ELEPHANT,
  HORSE,
  KING,
  kindOf,
  PAWN,
  PIECES,
  RED,
  WORTH,
} from './pieces';
import { BOARD, fileOf, rankOf, SQUARES } from './squares';

/**
 * What a piece gains by its square alone. `x` and `y` are the owner's view: rank 0 is the enemy's back
 * rank, 9 the own one.
 */
const PLACE: Readonly<Record<number, (x: number, y: number, centre: number) => number>> = {
  [CHARIOT]: (_, y, centre) => centre * 5 + (y <= 4 ? (5 - y) * 7 : 0) + (y <= 1 ? 14 : 0),
  [HORSE]: (x, y, centre) =>
    centre * 6 +
    (4 - Math.abs(y - 4)) * 3 -
    (x === 0 || x === 8 ? 18 : 0) +
    (y <= 4 ? 12 : 0) +
    (y <= 2 && x >= 2 && x <= 6 ? 10 : 0),
  [CANNON]: (_, y, centre) => centre * 6 + (y <= 4 ? (5 - y) * 4 : 0) + (y >= 7 ? 3 : 0),
  [PAWN]: (_, y, centre) =>
    centre * 4 + (y <= 4 ? 30 + (4 - y) * 10 : (6 - y) * 3) + (y === 0 ? 22 : 0),
  [ADVISOR]: (x, y) => (y >= 7 ? 12 : 0) + (x === 4 && y >= 8 ? 7 : 0),
  [ELEPHANT]: (x, y) => (y >= 7 ? 10 : 0) + (x === 2 || x === 6 ? 3 : 0),
  [KING]: (_, y, centre) => centre * 3 + (y >= 8 ? 10 : 0),
};

/** Material and place of each piece on each square, from red's side. */
export const SCORE = new Int32Array(PIECES * SQUARES);
for (const side of [RED, BLACK]) {
  for (let piece = side + KING; piece <= side + PAWN; piece++) {
    for (const square of BOARD) {
      const [x, y] =
        side === RED ? [fileOf(square), rankOf(square)] : [8 - fileOf(square), 9 - rankOf(square)];
      const place = PLACE[kindOf(piece)]?.(x, y, 4 - Math.abs(x - 4)) ?? 0;
      const score = (WORTH[piece] ?? 0) + place;
      SCORE[piece * SQUARES + square] = side === RED ? score : -score;
    }
  }
}
