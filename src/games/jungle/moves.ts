import { animalOf, type Piece, RANK, type Side } from './animals';
import { type Board, cellOf, DEN, H, isRiver, type Step, strengthAt, W, xyOf } from './board';

export interface Move extends Step {
  /** It takes what stands on its target. */
  cap: boolean;
  /** A lion or tiger crosses the river. */
  jump: boolean;
  /** How good it looks before it has been thought through. */
  promise: number;
}

/** Up, right, down, left. */
const DIRECTIONS = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;

const CELLS = Array.from({ length: W * H }, (_, cell) => cell);

/** The cells beside each cell. */
export const BESIDE: readonly (readonly number[])[] = CELLS.map((cell) =>
  DIRECTIONS.flatMap(([dx, dy]) => {
    const [x, y] = xyOf(cell);
    const isOnBoard = x + dx >= 0 && x + dx < W && y + dy >= 0 && y + dy < H;
    return isOnBoard ? [cellOf(x + dx, y + dy)] : [];
  }),
);

interface Leap {
  to: number;
  /** The water below: whoever swims there is in the way. */
  over: readonly number[];
}

/** Where a lion or tiger can leap from each cell on the bank. */
const LEAPS: readonly (readonly Leap[])[] = CELLS.map((cell) =>
  DIRECTIONS.flatMap(([dx, dy]) => {
    const over: number[] = [];
    let to = cell + dx + dy * W;
    for (; isRiver(to); to += dx + dy * W) over.push(to);
    return over.length && !isRiver(cell) ? [{ to, over }] : [];
  }),
);

/** Whether the first animal may take the second on its cell. What water forbids is not asked here. */
export function canCapture(attacker: Piece, defender: Piece, cell: number): boolean {
  const strength = strengthAt(defender, cell);
  if (strength === 0) return true;
  const [hunter, prey] = [animalOf(attacker), animalOf(defender)];
  if (hunter === 'R' && prey === 'E') return true;
  if (hunter === 'E' && prey === 'R') return false;
  return RANK[hunter] >= strength;
}

/** The legal moves of a side, or only those that take something. */
export function allMoves(board: Board, side: Side, onlyCaptures = false): Move[] {
  const moves: Move[] = [];
  for (const from of CELLS) {
    const piece = board[from];
    if (!piece || piece[0] !== side) continue;
    for (const to of BESIDE[from] ?? []) {
      const cap = board[to] !== '';
      if ((cap || !onlyCaptures) && canStep(board, piece, from, to)) {
        moves.push({ from, to, cap, jump: false, promise: 0 });
      }
    }
    if (piece[1] !== 'L' && piece[1] !== 'T') continue;
    for (const { to, over } of LEAPS[from] ?? []) {
      const cap = board[to] !== '';
      if ((cap || !onlyCaptures) && isFree(board, over) && canLand(board, piece, to)) {
        moves.push({ from, to, cap, jump: true, promise: 0 });
      }
    }
  }
  return moves;
}

const isFree = (board: Board, water: readonly number[]): boolean =>
  water.every((cell) => !board[cell]);

function canStep(board: Board, piece: Piece, from: number, to: number): boolean {
  if (isRiver(to) && piece[1] !== 'R') return false;
  // Nobody bites across the bank, neither into the water nor out of it.
  if (board[to] && isRiver(from) !== isRiver(to)) return false;
  return canLand(board, piece, to);
}

function canLand(board: Board, piece: Piece, to: number): boolean {
  const side = piece[0] as Side;
  const there = board[to];
  if (!there) return to !== DEN[side];
  return there[0] !== side && canCapture(piece, there, to);
}

/** A move by name, for lists of moves to avoid: 16>17 */
export const moveKey = ({ from, to }: Step): string => `${from}>${to}`;
