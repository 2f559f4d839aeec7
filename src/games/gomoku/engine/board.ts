import { DIRECTIONS } from '../../shared/learn/directions';
import { inside, type Point, SIZE } from './point';

export { inside, type Point, SIZE };

/** 1 is the member's, black; 2 is hers, white. */
export type Side = 1 | 2;

export interface Stone extends Point {
  v: Side;
}

/** Row by row; 0 is empty. */
export type Board = Uint8Array;

export const CENTRE: Readonly<Point> = { x: 7, y: 7 };

export const DIRS = Object.values(DIRECTIONS);

export const other = (v: Side): Side => (v === 1 ? 2 : 1);
export const cell = (x: number, y: number): number => y * SIZE + x;
export const same = (a: Point | null | undefined, b: Point | null | undefined): boolean =>
  a?.x === b?.x && a?.y === b?.y;

export function emptyAt(board: Board, x: number, y: number): boolean {
  return inside(x, y) && board[cell(x, y)] === 0;
}

export function boardOf(moves: readonly Stone[]): Board {
  const board = new Uint8Array(SIZE * SIZE);
  for (const { x, y, v } of moves) if (inside(x, y)) board[cell(x, y)] = v;
  return board;
}

/** The stones of `v` that follow one another from the point on, which itself does not count. */
function runFrom(board: Board, x: number, y: number, dx: number, dy: number, v: Side): number {
  let length = 0;
  let [i, j] = [x + dx, y + dy];
  while (inside(i, j) && board[cell(i, j)] === v) {
    length += 1;
    i += dx;
    j += dy;
  }
  return length;
}

/** Whether a stone of `v` at the point stands in a line of five or more. */
export function winAt(board: Board, x: number, y: number, v: Side): boolean {
  return DIRS.some(
    ([dx, dy]) => runFrom(board, x, y, dx, dy, v) + runFrom(board, x, y, -dx, -dy, v) >= 4,
  );
}

function wouldWinAt(board: Board, x: number, y: number, v: Side): boolean {
  return emptyAt(board, x, y) && winAt(board, x, y, v);
}

/** Where `v` completes five now, row by row. */
export function findWins(board: Board, v: Side): Point[] {
  const wins: Point[] = [];
  for (let y = 0; y < SIZE; y++) {
    for (let x = 0; x < SIZE; x++) if (wouldWinAt(board, x, y, v)) wins.push({ x, y });
  }
  return wins;
}

/** The five through this stone, from one end to the other; empty when there is none. */
export function findWinLine(board: Board, x: number, y: number, v: Side): Point[] {
  for (const [dx, dy] of DIRS) {
    const before = runFrom(board, x, y, -dx, -dy, v);
    const length = before + 1 + runFrom(board, x, y, dx, dy, v);
    if (length < 5) continue;
    return Array.from({ length }, (_, i) => ({
      x: x + (i - before) * dx,
      y: y + (i - before) * dy,
    }));
  }
  return [];
}

/** A trial stone lies on the board for as long as the question takes. */
export function withStone<T>(board: Board, { x, y }: Point, v: Side, ask: () => T): T {
  const at = cell(x, y);
  const before = board[at] as number;
  board[at] = v;
  try {
    return ask();
  } finally {
    board[at] = before;
  }
}
