import { kindOf, letterOf, PIECES } from './pieces';
import { BOARD, fileOf, rankOf, SQUARES } from './squares';

type Weights = Readonly<Record<string, number>>;

/** What is known of this player from earlier games; every weight lies between 0 and 1. */
export interface Habits {
  games: number;
  /** Squares the player goes to, by `x,y`. */
  targets: Weights;
  winTargets: Weights;
  /** By the upper-case letter of a piece. */
  winPieces: Weights;
  winMotifs: Weights;
}

/** How much the player likes each square, and taking each piece: the order in which replies are expected. */
export interface Liking {
  squares: Float64Array;
  pieces: Float64Array;
}

const squareKey = (square: number) => `${fileOf(square)},${rankOf(square)}`;
const weight = (weights: Weights, key: string) => weights[key] ?? 0;

export function likingOf(habits: Habits | null): Liking | null {
  if (!habits?.games) return null;
  const squares = new Float64Array(SQUARES);
  for (const square of BOARD) {
    const key = squareKey(square);
    squares[square] = weight(habits.targets, key) * 7 + weight(habits.winTargets, key) * 9;
  }
  const pieces = Float64Array.from({ length: PIECES }, (_, piece) =>
    kindOf(piece) ? weight(habits.winPieces, letterOf(piece).toUpperCase()) * 5 : 0,
  );
  return { squares, pieces };
}

/** Between moves that are as good, she takes the one that crosses this player's plans. */
export function crossing(
  habits: Habits | null,
  target: number,
  piece: number,
  taken: number,
  check: boolean,
): number {
  if (!habits || habits.games < 2) return 0;
  const key = squareKey(target);
  const letter = letterOf(taken);
  const bonus =
    weight(habits.targets, key) * 10 +
    weight(habits.winTargets, key) * 14 +
    weight(habits.winPieces, letterOf(piece).toUpperCase()) * 9 +
    (taken ? weight(habits.winPieces, letter.toUpperCase()) * 8 : 0) +
    (check ? 6 : 0) +
    (taken && weight(habits.winMotifs, `cap_${letter.toLowerCase()}`) ? 4 : 0);
  return Math.min(34, bonus);
}
