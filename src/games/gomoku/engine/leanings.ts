import { DIRECTIONS } from '../../shared/learn/directions';
import type { Counts } from '../../shared/learn/profile';
import { type Board, CENTRE, cell, inside, type Point } from './board';

/** What the learning store knows of the member's cells and directions. */
export interface Habits {
  games: number;
  targets: Counts;
  winTargets: Counts;
  dirs: Counts;
}

/* What draws her to a point when no threat decides. */

export function centerScore({ x, y }: Point): number {
  return (7 - Math.abs(x - CENTRE.x) + 7 - Math.abs(y - CENTRE.y)) * 0.28;
}

/** She comes to where the member likes to play, and to lines that the member likes to build. */
export function learnBias(board: Board, { x, y }: Point, habits: Habits | null): number {
  if (!habits || habits.games < 2) return 0;
  const key = `${x},${y}`;
  let bias = (habits.targets[key] ?? 0) * 2.4 + (habits.winTargets[key] ?? 0) * 4.2;
  for (const [name, [dx, dy]] of Object.entries(DIRECTIONS)) {
    const weight = habits.dirs[name] ?? 0;
    if (weight < 0.35) continue;
    for (const k of [-2, -1, 1, 2]) {
      if (stoneAt(board, x + k * dx, y + k * dy) === 1) bias += weight * 0.8;
    }
  }
  return bias * 1100;
}

const LEAPS = [1, -1].flatMap((i) =>
  [1, -1].flatMap((j) => [
    [i, 2 * j],
    [2 * i, j],
  ]),
) as [number, number][];

/** A net of stones a knight's move apart, around the member's stones above all. */
export function formationScore(board: Board, { x, y }: Point, s: number): number {
  if (s < 0.8) return 0;
  let score = 0;
  for (const [dx, dy] of LEAPS) score += NET[stoneAt(board, x + dx, y + dy)] ?? 0;
  return score;
}

const NET: readonly number[] = [0, 900, 260];

function stoneAt(board: Board, x: number, y: number): number {
  return inside(x, y) ? (board[cell(x, y)] ?? 0) : 0;
}
