import { inCheck } from './attacks';
import { evaluateKnowing } from './evaluate';
import type { Liking } from './habits';
import { generate } from './moves';
import { MAX_PLY, Order } from './order';
import { BLACK, RED } from './pieces';
import type { Position } from './position';
import { AT_LEAST, AT_MOST, EXACT, Table } from './table';
import { concerns, keepConcerning } from './ways';

/** A lost game scores this, less the plies it takes; beyond `WON` a mate has been found. */
const LOST = -900_000;
export const WON = 800_000;
export const INFINITE = 1_000_000_000;

/** How far each level looks once its depth is used up. */
export interface Reach {
  /** Plies of captures at the horizon. */
  captures: number;
  /** No capture is followed beyond this ply, no check beyond that one. */
  lastCapture: number;
  lastCheck: number;
  /** What a quiet ply near the horizon changes at most: she does not look at moves that need more. */
  swing?: number;
}

export interface Limits {
  nodes: number;
  /** On the clock of `performance.now`; 0 for none. */
  deadline: number;
}

export class Search {
  nodes = 0;
  stopped = false;
  readonly order = new Order();
  readonly table = new Table();
  private reach: Reach = { captures: 3, lastCapture: 24, lastCheck: 20 };
  private limits: Limits = { nodes: 0, deadline: 0 };
  private readonly moves = new Uint16Array(MAX_PLY * 128);

  begin(reach: Reach, limits: Limits, liking: Liking | null): void {
    this.nodes = 0;
    this.stopped = false;
    this.reach = reach;
    this.limits = limits;
    this.table.clear();
    this.order.clear(liking);
  }

  private outOfTime(): boolean {
    if (this.nodes > this.limits.nodes) this.stopped = true;
    else if ((this.nodes & 2047) === 0 && this.limits.deadline) {
      if (performance.now() > this.limits.deadline) this.stopped = true;
    }
    return this.stopped;
  }

  /** The worth of the position for the side to move, as exact as the window asks. */
  negamax(
    position: Position,
    depth: number,
    alpha: number,
    beta: number,
    ply: number,
    checked: boolean,
  ): number {
    if (depth <= 0) return this.quiesce(position, alpha, beta, this.reach.captures, ply, checked);
    this.nodes++;
    if (this.outOfTime()) return this.worth(position, checked);

    const { table, order, moves } = this;
    const { low, high } = position;
    const slot = table.find(low, high);
    if (slot >= 0 && table.depth(slot) >= depth) {
      const score = fromTable(table.score(slot), ply);
      if (settles(table.bound(slot), score, alpha, beta)) return score;
    }
    const best = slot >= 0 ? table.move(slot) : 0;

    if (checked && depth < 8 && ply < this.reach.lastCheck) depth++;
    if (!checked && depth >= 3 && ply < 10 && position.others >= 10) {
      // Whoever stands well even without moving need not look closer.
      position.pass();
      const score = -this.negamax(
        position,
        depth - (depth >= 6 ? 4 : 3),
        -beta,
        1 - beta,
        ply + 1,
        false,
      );
      position.pass();
      if (this.stopped) return score;
      if (score >= beta) return beta;
    }

    let isHopeless = false;
    const swing = (this.reach.swing ?? 0) * depth;
    if (swing && depth <= 2 && !checked && beta - alpha === 1 && Math.abs(alpha) < WON) {
      const worth = this.worth(position, false);
      if (worth - swing >= beta) return worth;
      isHopeless = worth + swing <= alpha;
    }

    const side = position.side;
    const enemy = side ^ BLACK;
    const start = ply * 128;
    let end = generate(position, side, true, moves, start);
    if (checked) end = keepConcerning(position.kings[side]!, moves, start, end);
    order.score(position, moves, start, end, ply, best);
    let top = LOST + ply;
    let bestMove = 0;
    let raised = alpha;
    let tried = 0;
    for (let i = start; i < end; i++) {
      const move = order.pick(moves, i, end);
      const taken = position.make(move);
      if ((checked || concerns(move, position.kings[side]!)) && inCheck(position, side)) {
        position.unmake(move, taken);
        continue;
      }
      const check = concerns(move, position.kings[enemy]!) && inCheck(position, enemy);
      if (isHopeless && tried && !taken && !check) {
        position.unmake(move, taken);
        continue;
      }
      const less = tried >= 4 && depth >= 3 && !taken && !checked ? 1 : 0;
      const score =
        tried === 0
          ? -this.negamax(position, depth - 1, -beta, -raised, ply + 1, check)
          : this.challenge(position, depth - 1, less, raised, beta, ply + 1, check);
      position.unmake(move, taken);
      if (this.stopped) return tried ? top : score;
      tried++;
      if (score > top || !bestMove) {
        top = score;
        bestMove = move;
      }
      if (score > raised) raised = score;
      if (raised >= beta) {
        if (!taken) order.refutes(move, depth, ply);
        break;
      }
    }
    const bound = top <= alpha ? AT_MOST : top >= beta ? AT_LEAST : EXACT;
    table.store(low, high, depth, bound, toTable(top, ply), bestMove);
    return top;
  }

  /**
   * The worth, for whoever made it, of a move that is expected to be no better than `alpha`. A narrow window
   * shows that soonest, and `less` depth sooner still; a move that does better is looked at again.
   */
  private challenge(
    position: Position,
    depth: number,
    less: number,
    alpha: number,
    beta: number,
    ply: number,
    checked: boolean,
  ): number {
    let score = -this.negamax(position, depth - less, -alpha - 1, -alpha, ply, checked);
    if (less && score > alpha && score < beta) {
      score = -this.negamax(position, depth, -alpha - 1, -alpha, ply, checked);
    }
    if (score > alpha && score < beta) {
      score = -this.negamax(position, depth, -beta, -alpha, ply, checked);
    }
    return score;
  }

  /** Follows captures, and every way out of a check, until the position is quiet. */
  private quiesce(
    position: Position,
    alpha: number,
    beta: number,
    depth: number,
    ply: number,
    checked: boolean,
  ): number {
    this.nodes++;
    if (this.outOfTime() || ply >= this.reach.lastCapture) return this.worth(position, checked);

    let top = -INFINITE;
    let raised = alpha;
    if (!checked) {
      top = this.worth(position, false);
      if (top >= beta || depth <= 0) return top;
      if (top > raised) raised = top;
    }
    const { order, moves } = this;
    const side = position.side;
    const enemy = side ^ BLACK;
    const start = ply * 128;
    let end = generate(position, side, checked, moves, start);
    if (checked) end = keepConcerning(position.kings[side]!, moves, start, end);
    order.score(position, moves, start, end, ply, 0);
    const left = checked && depth <= 0 ? 1 : depth - 1;
    for (let i = start; i < end; i++) {
      const move = order.pick(moves, i, end);
      const taken = position.make(move);
      if ((checked || concerns(move, position.kings[side]!)) && inCheck(position, side)) {
        position.unmake(move, taken);
        continue;
      }
      const check = concerns(move, position.kings[enemy]!) && inCheck(position, enemy);
      const score = -this.quiesce(position, -beta, -raised, left, ply + 1, check);
      position.unmake(move, taken);
      if (this.stopped) return top === -INFINITE ? score : top;
      if (score > top) top = score;
      if (score > raised) raised = score;
      if (raised >= beta) break;
    }
    return top === -INFINITE ? LOST + ply : top;
  }

  private worth(position: Position, checked: boolean): number {
    const side = position.side;
    // Nobody may leave his own king attacked, so the other one is safe.
    return evaluateKnowing(position, side, checked && side === RED, checked && side === BLACK);
  }
}

/** Whether a score that was found before answers for this window, too. */
function settles(bound: number, score: number, alpha: number, beta: number): boolean {
  if (bound === EXACT) return true;
  return bound === AT_MOST ? score <= alpha : score >= beta;
}

/** A mate is as near as it is to the position itself, wherever in the tree that stands. */
function toTable(score: number, ply: number): number {
  return score > WON ? score + ply : score < -WON ? score - ply : score;
}
function fromTable(score: number, ply: number): number {
  return score > WON ? score - ply : score < -WON ? score + ply : score;
}
