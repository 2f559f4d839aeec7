import { type Animal, animalOf, isBig, other, type Piece, type Side, sideOf, VAL } from './animals';
import { type Board, DEN, dist, enemyDen, isRiver, setupBoard, trapOwner, xyOf } from './board';
import { BESIDE, canCapture } from './moves';

/** How often the member has moved each animal in all games: she watches the favourites. */
export type Habits = Readonly<Partial<Record<Animal, number>>>;

/** The score of a position from one side's point of view. It does not look ahead. */
export function evaluate(board: Board, side: Side, habits: Habits): number {
  let score = 0;
  for (let cell = 0; cell < board.length; cell++) {
    const piece = board[cell];
    if (!piece) continue;
    const worth = pieceWorth(board, piece, cell, habits);
    score += piece[0] === side ? worth : -worth;
  }
  return score;
}

function pieceWorth(board: Board, piece: Piece, cell: number, habits: Habits): number {
  const animal = animalOf(piece);
  const side = sideOf(piece);
  let value = VAL[animal];
  if (side === 'r') value += Math.min(80, 3 * (habits[animal] ?? 0));
  if (trapOwner(cell) === other(side)) value = Math.round(value * 0.16);
  const threat = isThreatened(board, piece, cell) ? 0.55 * value : 0;
  return value + (PLACE[piece]?.[cell] ?? 0) - threat;
}

/** Whether a neighbour could take the piece, the water between them aside. */
function isThreatened(board: Board, piece: Piece, cell: number): boolean {
  for (const beside of BESIDE[cell] ?? []) {
    const neighbour = board[beside];
    if (neighbour && neighbour[0] !== piece[0] && canCapture(neighbour, piece, cell)) return true;
  }
  return false;
}

/** What it is worth to each piece to stand on each cell. */
const PLACE: Readonly<Record<string, readonly number[]>> = Object.fromEntries(
  setupBoard().flatMap((piece) =>
    piece ? [[piece, setupBoard().map((_, cell) => placeWorth(piece, cell))]] : [],
  ),
);

function placeWorth(piece: Piece, cell: number): number {
  const side = sideOf(piece);
  const big = isBig(piece);
  const [x, y] = xyOf(cell);
  const advance = (side === 'r' ? 8 - y : y) * (big ? 1.5 : 0.65);
  const centre = 2.1 - 0.55 * Math.abs(x - 3);
  const swim = animalOf(piece) === 'R' && isRiver(cell) ? 9 : 0;
  const attack = Math.max(0, 4 - dist(cell, enemyDen(side))) * (big ? 4.2 : 2.2);
  const isGuard = dist(cell, DEN[side]) <= 2;
  return advance + centre + swim + attack + (isGuard ? (big ? 8 : 3) : 0);
}
