import { ADVISOR, BLACK, ELEPHANT, HORSE, KING, PAWN, PIECES, RED } from './pieces';
import { BOARD, DOWN, fileOf, LEFT, RIGHT, rankOf, SQUARES, UP } from './squares';

/** Where the list of a piece on a square begins: `WAYS_OF[piece * SQUARES + square]`. */
export const WAYS_OF = new Uint16Array(PIECES * SQUARES);
/** Belongs to no board and is always empty: for steps that nothing can block. */
export const FREE = SQUARES;

type Way = readonly [to: number, eye?: number];

const ORTHOGONAL = [RIGHT, LEFT, DOWN, UP];
const DIAGONAL = [RIGHT + DOWN, RIGHT + UP, LEFT + DOWN, LEFT + UP];

const STEPS: Readonly<Record<number, (forward: number, crossed: boolean) => readonly Way[]>> = {
  [KING]: () => ORTHOGONAL.map((way) => [way]),
  [ADVISOR]: () => DIAGONAL.map((way) => [way]),
  [ELEPHANT]: () => DIAGONAL.map((way) => [2 * way, way]),
  [HORSE]: () => [
    [2 * RIGHT + DOWN, RIGHT],
    [2 * RIGHT + UP, RIGHT],
    [2 * LEFT + DOWN, LEFT],
    [2 * LEFT + UP, LEFT],
    [RIGHT + 2 * DOWN, DOWN],
    [RIGHT + 2 * UP, UP],
    [LEFT + 2 * DOWN, DOWN],
    [LEFT + 2 * UP, UP],
  ],
  [PAWN]: (forward, crossed) => (crossed ? [[forward], [LEFT], [RIGHT]] : [[forward]]),
};

const onBoard = new Set(BOARD);
const inPalace = (side: number, square: number) =>
  Math.abs(fileOf(square) - 4) <= 1 && (side === RED ? rankOf(square) >= 7 : rankOf(square) <= 2);
const atHome = (side: number, square: number) =>
  side === RED ? rankOf(square) >= 5 : rankOf(square) <= 4;

function mayStand(kind: number, side: number, square: number): boolean {
  if (!onBoard.has(square)) return false;
  if (kind === KING || kind === ADVISOR) return inPalace(side, square);
  return kind !== ELEPHANT || atHome(side, square);
}

const ways: number[] = [0];
for (const side of [RED, BLACK]) {
  for (const [kind, steps] of Object.entries(STEPS)) {
    for (const from of BOARD) {
      WAYS_OF[(side + Number(kind)) * SQUARES + from] = ways.length;
      for (const [way, eye] of steps(side === RED ? UP : DOWN, !atHome(side, from))) {
        if (mayStand(Number(kind), side, from + way)) {
          ways.push(from + way, eye === undefined ? FREE : from + eye);
        }
      }
      ways.push(0);
    }
  }
}
/**
 * Where the pieces that step can go, for each piece on each square: pairs of a target and the square that
 * must be empty for it, closed by 0. The order of the targets decides between equal moves.
 */
export const WAYS = Uint8Array.from(ways);

/**
 * Whether a move from or to this square can matter to a king: it stands on one of his lines, or where a
 * horse would attack him or be kept from it. Only then need anybody look for a check.
 */
const NEAR = new Uint8Array(SQUARES << 8);
for (const king of BOARD) {
  for (const square of BOARD) {
    const [x, y] = [
      Math.abs(fileOf(king) - fileOf(square)),
      Math.abs(rankOf(king) - rankOf(square)),
    ];
    NEAR[(king << 8) | square] = x === 0 || y === 0 || (x <= 2 && y <= 2 && x + y <= 3) ? 1 : 0;
  }
}

export function concerns(move: number, king: number): boolean {
  return NEAR[(king << 8) | (move >> 8)] === 1 || NEAR[(king << 8) | (move & 255)] === 1;
}

/** Leaves out the moves that cannot matter to the king, so none that could save him. Returns the new end. */
export function keepConcerning(
  king: number,
  moves: Uint16Array,
  start: number,
  end: number,
): number {
  let kept = start;
  for (let i = start; i < end; i++) {
    const move = moves[i]!;
    if (concerns(move, king)) moves[kept++] = move;
  }
  return kept;
}
