import { type Animal, animalOf, type Piece, RANK, type Side, sideOf } from './animals';

export const W = 7;
export const H = 9;

/** 63 cells, row by row from her corner at the upper left; '' is an empty one. */
export type Board = readonly (Piece | '')[];

export interface Step {
  from: number;
  to: number;
}

export const cellOf = (x: number, y: number): number => y * W + x;
export const xyOf = (cell: number): [x: number, y: number] => [cell % W, Math.floor(cell / W)];

export function dist(a: number, b: number): number {
  const [ax, ay] = xyOf(a);
  const [bx, by] = xyOf(b);
  return Math.abs(ax - bx) + Math.abs(ay - by);
}

/** What the cells are, as one sees them on the board: water, and each side's traps and den. */
const GROUND = [
  '..bBb..',
  '...b...',
  '.......',
  '.~~.~~.',
  '.~~.~~.',
  '.~~.~~.',
  '.......',
  '...r...',
  '..rRr..',
].join('');

export const DEN: Readonly<Record<Side, number>> = {
  r: GROUND.indexOf('R'),
  b: GROUND.indexOf('B'),
};

export const isRiver = (cell: number): boolean => GROUND[cell] === '~';

/** Whose trap the cell is; '' for no trap. */
export function trapOwner(cell: number): Side | '' {
  const sign = GROUND[cell];
  return sign === 'r' || sign === 'b' ? sign : '';
}

/** The den that a side has to reach. */
export const enemyDen = (side: Side): number => (side === 'r' ? DEN.b : DEN.r);

/** How hard a piece is to take where it stands: not at all in a trap of the other side. */
export function strengthAt(piece: Piece, cell: number): number {
  const owner = trapOwner(cell);
  return owner && owner !== sideOf(piece) ? 0 : RANK[animalOf(piece)];
}

/** Her three rows; the member's are the same, seen from the other side of the table. */
const START = ['L.....T', '.D...C.', 'R.P.W.E'].join('');

export function setupBoard(): Board {
  const board: (Piece | '')[] = Array(W * H).fill('');
  for (const [cell, sign] of [...START].entries()) {
    if (sign === '.') continue;
    board[cell] = `b${sign as Animal}`;
    board[W * H - 1 - cell] = `r${sign as Animal}`;
  }
  return board;
}

export function applyMove(board: Board, { from, to }: Step): Board {
  const next = board.slice();
  next[to] = board[from] ?? '';
  next[from] = '';
  return next;
}

export const sideHasPiece = (board: Board, side: Side): boolean =>
  board.some((piece) => piece && sideOf(piece) === side);

export const sideOnEnemyDen = (board: Board, side: Side): boolean =>
  board[enemyDen(side)]?.[0] === side;
