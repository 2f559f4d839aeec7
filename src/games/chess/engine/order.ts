import type { Liking } from './habits';
import { kindOf, PIECES, RED, WORTH } from './pieces';
import type { Position } from './position';
import { MOVES, SQUARES } from './squares';

/**
 * The order in which moves are tried, as one number a move: the table's move, then what is taken (the
 * dearest first, by the cheapest), then what refuted the neighbours, then what the player likes to do and
 * what refuted most. Each rule only decides between moves that all before it leave equal.
 */
const STEP = 2 ** 45;
const FIRST = 100 * STEP;
const LIKING = 2 ** 30;
export const MAX_PLY = 128;

/** From 3 on, in the order in which captures are tried. */
const CAPTURE = new Float64Array(PIECES * PIECES);
{
  const gain = (taken: number, by: number) => WORTH[taken]! * 10 - WORTH[by]!;
  const kinds = [1, 2, 3, 4, 5, 6, 7];
  const gains = [...new Set(kinds.flatMap((taken) => kinds.map((by) => gain(taken, by))))].sort(
    (a, b) => a - b,
  );
  for (let taken = 1; taken < PIECES; taken++) {
    for (let by = 1; by < PIECES; by++) {
      const rank = gains.indexOf(gain(kindOf(taken), kindOf(by)));
      CAPTURE[taken * PIECES + by] = (3 + rank) * STEP;
    }
  }
}

export class Order {
  readonly killers = new Uint16Array(MAX_PLY * 2);
  readonly history = new Int32Array(MOVES);
  /** The player's habits, by square and by the piece that is taken. */
  private readonly liking = new Float64Array(SQUARES);
  private readonly taking = new Float64Array(PIECES);
  private readonly scores = new Float64Array(MAX_PLY * 128);

  clear(liking: Liking | null): void {
    this.killers.fill(0);
    this.history.fill(0);
    const share = (weight: number) => Math.round(weight * 1024) * LIKING;
    this.liking.fill(0);
    this.taking.fill(0);
    if (!liking) return;
    this.liking.set(liking.squares.map(share));
    this.taking.set(liking.pieces.map(share));
  }

  score(
    position: Position,
    moves: Uint16Array,
    start: number,
    end: number,
    ply: number,
    first: number,
  ): void {
    const { scores, history, liking, taking } = this;
    const cells = position.cells;
    const red = position.side === RED;
    const killer = this.killers[ply * 2]!;
    const second = this.killers[ply * 2 + 1]!;
    for (let i = start; i < end; i++) {
      const move = moves[i]!;
      const taken = cells[move & 255]!;
      let score = history[move]!;
      if (red) score += liking[move & 255]! + taking[taken]!;
      if (move === first) score += FIRST;
      else if (taken) score += CAPTURE[taken * PIECES + cells[move >> 8]!]!;
      else if (move === killer) score += 2 * STEP;
      else if (move === second) score += STEP;
      scores[i] = score;
    }
  }

  /** Brings the best of the remaining moves to `at`; the others keep their order. */
  pick(moves: Uint16Array, at: number, end: number): number {
    const scores = this.scores;
    let best = at;
    let top = scores[at]!;
    for (let i = at + 1; i < end; i++) {
      const score = scores[i]!;
      if (score > top) {
        top = score;
        best = i;
      }
    }
    const move = moves[best]!;
    for (let i = best; i > at; i--) {
      moves[i] = moves[i - 1]!;
      scores[i] = scores[i - 1]!;
    }
    moves[at] = move;
    scores[at] = top;
    return move;
  }

  /** A quiet move was so good that its neighbours need not be looked at. */
  refutes(move: number, depth: number, ply: number): void {
    const at = ply * 2;
    if (this.killers[at] !== move) {
      this.killers[at + 1] = this.killers[at]!;
      this.killers[at] = move;
    }
    this.history[move]! += depth * depth;
  }
}
