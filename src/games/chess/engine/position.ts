import { BLACK, CANNON, EMPTY, HORSE, KING, PAWN, PIECES, pieceOf, RED, RIM } from './pieces';
import { SCORE } from './placement';
import { BOARD, fileOf, SQUARES } from './squares';
import { FREE } from './ways';

/** Which of a side's three words holds a square's bit, and which bit that is. */
const WORD = new Uint8Array(SQUARES);
const BIT = new Int32Array(SQUARES);
BOARD.forEach((square, cell) => {
  WORD[square] = Math.floor(cell / 30);
  BIT[square] = 1 << (cell % 30);
});
export const FILE = Uint8Array.from({ length: SQUARES }, (_, square) =>
  Math.max(0, fileOf(square)),
);

/** Random numbers that are the same on every device, so that a search can be repeated. */
function randomWords(count: number, seed: number): Int32Array {
  let state = seed;
  return Int32Array.from({ length: count }, () => {
    state ^= state << 13;
    state ^= state >>> 17;
    state ^= state << 5;
    return state;
  });
}
const LOW = randomWords(PIECES * SQUARES, 0x2f6b1d4c);
const HIGH = randomWords(PIECES * SQUARES, 0x51c3a9e7);
const TURN_LOW = 0x6a09e667;
const TURN_HIGH = 0x3c6ef372;

/** A board with its side to move. What moves change is kept up to date, never counted anew. */
export class Position {
  readonly cells = new Uint8Array(SQUARES + 1).fill(RIM);
  /** Three words a side: the bits of its pieces in board order. */
  readonly bits = new Int32Array(6);
  /** The same for chariots, horses and cannons, whose worth depends on what stands around them. */
  readonly active = new Int32Array(6);
  /** Where each king stands, by side; 0 without one. */
  readonly kings = new Uint8Array(9);
  /** How many of each piece there are. */
  readonly counts = new Uint8Array(PIECES);
  /** How many pieces there are besides the kings. */
  others = 0;
  /** Pawns on each file: red from 0, black from `BLACK` + 1. */
  readonly pawns = new Uint8Array(18);
  /** Material and places of all pieces, from red's side. */
  score = 0;
  low = 0;
  high = 0;
  side: number = RED;

  /** `key`: the letters of the 90 cells from the top left. */
  constructor(key: ArrayLike<string>, side: number) {
    for (const square of [...BOARD, FREE]) this.cells[square] = EMPTY;
    BOARD.forEach((square, cell) => {
      const piece = pieceOf(key[cell] ?? '');
      if (piece) this.put(piece, square);
    });
    if (side === BLACK) this.pass();
  }

  /** The turn goes over without a move. */
  pass(): void {
    this.side ^= BLACK;
    this.low ^= TURN_LOW;
    this.high ^= TURN_HIGH;
  }

  /** Plays the move, whatever the rules say, and returns what stood on its target. */
  make(move: number): number {
    const from = move >> 8;
    const to = move & 255;
    const piece = this.cells[from]!;
    const taken = this.cells[to]!;
    if (taken) this.remove(taken, to);
    this.shift(piece, from, to);
    this.pass();
    return taken;
  }

  unmake(move: number, taken: number): void {
    const from = move >> 8;
    const to = move & 255;
    this.shift(this.cells[to]!, to, from);
    if (taken) this.put(taken, to);
    this.pass();
  }

  private shift(piece: number, from: number, to: number): void {
    this.cells[from] = EMPTY;
    this.cells[to] = piece;
    const before = piece * SQUARES + from;
    const after = piece * SQUARES + to;
    this.score += SCORE[after]! - SCORE[before]!;
    this.low ^= LOW[before]! ^ LOW[after]!;
    this.high ^= HIGH[before]! ^ HIGH[after]!;
    const words = piece & BLACK ? 3 : 0;
    this.bits[words + WORD[from]!]! ^= BIT[from]!;
    this.bits[words + WORD[to]!]! ^= BIT[to]!;
    const kind = piece & 7;
    if (kind === KING) this.kings[piece & BLACK] = to;
    else if (kind >= HORSE && kind <= CANNON) {
      this.active[words + WORD[from]!]! ^= BIT[from]!;
      this.active[words + WORD[to]!]! ^= BIT[to]!;
    } else if (kind === PAWN) {
      const files = piece & BLACK ? 9 : 0;
      this.pawns[files + FILE[from]!]!--;
      this.pawns[files + FILE[to]!]!++;
    }
  }

  private put(piece: number, square: number): void {
    this.cells[square] = piece;
    this.count(piece, square, 1);
    if ((piece & 7) === KING) this.kings[piece & BLACK] = square;
  }

  private remove(piece: number, square: number): void {
    this.cells[square] = EMPTY;
    this.count(piece, square, -1);
    if ((piece & 7) === KING) this.kings[piece & BLACK] = 0;
  }

  private count(piece: number, square: number, by: 1 | -1): void {
    const at = piece * SQUARES + square;
    this.score += by * SCORE[at]!;
    this.low ^= LOW[at]!;
    this.high ^= HIGH[at]!;
    const word = (piece & BLACK ? 3 : 0) + WORD[square]!;
    this.bits[word]! ^= BIT[square]!;
    this.counts[piece]! += by;
    const kind = piece & 7;
    if (kind >= HORSE && kind <= CANNON) this.active[word]! ^= BIT[square]!;
    if (kind !== KING) this.others += by;
    if (kind === PAWN) this.pawns[(piece & BLACK ? 9 : 0) + FILE[square]!]! += by;
  }
}
