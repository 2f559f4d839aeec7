import { animalOf, other, type Side, sideOf, VAL } from './animals';
import { applyMove, type Board, enemyDen, sideHasPiece, sideOnEnemyDen } from './board';
import { evaluate, type Habits } from './evaluate';
import { allMoves, type Move } from './moves';

/** Beyond every score. */
export const INF = 1_000_000;
const WON = 99_999;

/** One search for a move: who is asked for the time, until when, and what she knows of the member. */
export interface Search {
  now(): number;
  searchDeadline: number;
  nodes: number;
  /** Time has run out: what is still being looked at counts for nothing. */
  stopped: boolean;
  habits: Habits;
}

export const timeUp = (search: Search): boolean => search.now() > search.searchDeadline;

/** Counts a position. Reading the clock takes long, so only now and then. */
function isOutOfTime(search: Search): boolean {
  search.nodes++;
  if (search.nodes % 512 === 0 && timeUp(search)) search.stopped = true;
  return search.stopped;
}

/** The score when the game has ended here, a near end counting more than a far one; 0 if it goes on. */
function terminal(board: Board, side: Side, ply: number): number {
  const enemy = other(side);
  if (sideOnEnemyDen(board, side)) return WON - ply;
  if (sideOnEnemyDen(board, enemy)) return ply - WON;
  if (!sideHasPiece(board, side)) return ply - WON;
  if (!sideHasPiece(board, enemy)) return WON - ply;
  return 0;
}

/** The most promising first: what they cut off need not be looked at. */
export function orderMoves(list: Move[], board: Board, habits: Habits): Move[] {
  for (const move of list) move.promise = promiseOf(move, board, habits);
  return list.sort((a, b) => b.promise - a.promise);
}

function promiseOf({ from, to, jump }: Move, board: Board, habits: Habits): number {
  const mover = board[from];
  const taken = board[to];
  if (!mover) return 0;
  let promise = jump ? 18 : 0;
  if (to === enemyDen(sideOf(mover))) promise += 100_000;
  if (taken) {
    promise += 10 * VAL[animalOf(taken)] - VAL[animalOf(mover)];
    if (taken[0] === 'r') promise += Math.min(30, 3 * (habits[animalOf(taken)] ?? 0));
  }
  return promise;
}

/** Plays out the captures, so that no score is taken in the middle of an exchange. */
function quiesce(
  search: Search,
  board: Board,
  side: Side,
  alpha: number,
  beta: number,
  q: number,
): number {
  const standing = evaluate(board, side, search.habits);
  if (isOutOfTime(search)) return standing;
  if (standing >= beta) return beta;
  let best = Math.max(alpha, standing);
  if (q <= 0) return best;
  const captures = allMoves(board, side, true).filter((move) => !isGivingAway(move, board));
  for (const move of orderMoves(captures, board, search.habits)) {
    const next = applyMove(board, move);
    const score = -quiesce(search, next, other(side), -beta, -best, q - 1);
    if (score >= beta) return beta;
    best = Math.max(best, score);
  }
  return best;
}

function isGivingAway({ from, to }: Move, board: Board): boolean {
  const [mover, taken] = [board[from], board[to]];
  return !!mover && !!taken && VAL[animalOf(taken)] + 18 < VAL[animalOf(mover)];
}

/** The score of a position for the side to move, when both sides look `depth` plies ahead. */
export function negamax(
  search: Search,
  board: Board,
  side: Side,
  depth: number,
  alpha: number,
  beta: number,
  ply: number,
): number {
  if (isOutOfTime(search)) return evaluate(board, side, search.habits);
  const end = terminal(board, side, ply);
  if (end) return end;
  if (depth <= 0) return quiesce(search, board, side, alpha, beta, 2);
  const moves = orderMoves(allMoves(board, side), board, search.habits);
  if (!moves.length) return ply - WON;
  let best = -INF;
  let floor = alpha;
  for (const move of moves) {
    const next = applyMove(board, move);
    const score = -negamax(search, next, other(side), depth - 1, -beta, -floor, ply + 1);
    best = Math.max(best, score);
    floor = Math.max(floor, best);
    if (floor >= beta || search.stopped) break;
  }
  return best;
}
