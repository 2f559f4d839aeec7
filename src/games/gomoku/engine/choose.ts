import {
  type Board,
  boardOf,
  CENTRE,
  emptyAt,
  findWins,
  type Point,
  type Stone,
  same,
  withStone,
} from './board';
import { candidateMoves } from './candidates';
import { findFours } from './four-search';
import { centerScore, formationScore, type Habits, learnBias } from './leanings';
import { isFork, type Shape, shapeInfo } from './shapes';

/** All that her move depends on, besides chance and time. */
export interface Question {
  moves: readonly Stone[];
  /** From 0 to 1.3: which steps she takes, and how steady her hand is. */
  strength: number;
  /** Her stone that was just taken back. */
  avoidPoint: Point | null;
  learnCtx: Habits | null;
}

interface Scored {
  point: Point;
  score: number;
}

const THINKING = 1800;
const CHECKED = 12;

/** Her move. The first step that has an answer settles it. */
export function chooseMove(
  { moves, strength: s, avoidPoint, learnCtx }: Question,
  chance: () => number = Math.random,
  now: () => number = Date.now,
): Point {
  const deadline = now() + THINKING;
  const inTime = (): boolean => now() <= deadline;
  const board = boardOf(moves);
  const candidates = candidateMoves(board, moves);
  if (!moves.length || !candidates.length) return CENTRE;

  const five = findWins(board, 2)[0];
  if (five) return five;
  const threats = findWins(board, 1);
  const overlooks = threats.length > 0 && s < 0.35 && chance() < 0.2;
  if (threats[0] && !overlooks) return threats[0];

  const fours = s >= 0.8 ? findFours(board, candidates, 2, now) : null;
  if (fours) return fours;

  const hers = shapes(board, candidates, 2, [], inTime);
  const attack = strongest(hers, ({ wins }) => s >= 0.8 && wins >= 1);
  if (attack[0] && s >= 0.4) {
    return attack[1] && same(attack[0], avoidPoint) ? attack[1] : attack[0];
  }
  const theirs = shapes(board, candidates, 1, threats, inTime);
  const defence = strongest(theirs, ({ wins }) => s >= 0.5 && wins >= 1);
  if (defence[0] && s >= 0.5) return defence[0];

  let scored = candidates.flatMap((point, i): Scored[] => {
    const [own, answer] = [hers[i], theirs[i]];
    if (!own || !answer) return [];
    const score =
      own.shape.score +
      answer.shape.score * (1.06 + 0.2 * s) +
      centerScore(point) +
      learnBias(board, point, learnCtx) +
      formationScore(board, point, s) -
      (same(point, avoidPoint) ? 3.5e7 : 0);
    return [{ point, score }];
  });
  scored.sort(byScore);
  if (scored.length > 1 && same(scored[0]?.point, avoidPoint)) scored = scored.slice(1);
  if (s >= 0.8 && scored.length > 1) {
    for (const one of scored.slice(0, CHECKED)) {
      if (!inTime()) break;
      one.score -= danger(board, candidates, one.point, s, inTime);
    }
    scored.sort(byScore);
  }
  return pick(scored, s, chance)?.point ?? CENTRE;
}

const byScore = (a: Scored, b: Scored): number => b.score - a.score;

interface Judged {
  point: Point;
  shape: Shape;
}

/** What each point would be worth to one side, as far as there is time. */
function shapes(
  board: Board,
  points: readonly Point[],
  v: 1 | 2,
  standing: readonly Point[],
  inTime: () => boolean,
): Judged[] {
  const judged: Judged[] = [];
  for (const point of points) {
    if (!inTime()) break;
    judged.push({ point, shape: shapeInfo(board, point.x, point.y, v, standing) });
  }
  return judged;
}

/** The points with two threats at once, or with what else counts, the best first. */
function strongest(judged: readonly Judged[], counts: (shape: Shape) => boolean): Point[] {
  return judged
    .filter(({ shape }) => isFork(shape) || counts(shape))
    .sort((a, b) => b.shape.score - a.shape.score)
    .map(({ point }) => point);
}

/** What the member could make of her stone at this point. */
function danger(
  board: Board,
  candidates: readonly Point[],
  point: Point,
  s: number,
  inTime: () => boolean,
): number {
  return withStone(board, point, 2, () => {
    const threats = findWins(board, 1);
    const free = candidates.filter(({ x, y }) => emptyAt(board, x, y));
    const replies = shapes(board, free, 1, threats, inTime).map(({ shape }) => shape);
    const best = replies.reduce<Shape | null>(
      (held, one) => (one.score > (held?.score ?? 0) ? one : held),
      null,
    );
    let cost = threats.length ? 1e8 : 0;
    if (best) {
      cost += best.score * 0.55;
      if (best.wins >= 1) cost += best.wins >= 2 ? 3.2e7 : 7e6;
      if (best.openThrees >= 2) cost += 5e6;
    }
    if (s >= 1 && replies.filter(isFork).length >= 2) cost += 1.8e7;
    return cost;
  });
}

/** Weaker levels now and then take what is only nearly the best. */
function pick(scored: readonly Scored[], s: number, chance: () => number): Scored | undefined {
  const [best, second] = scored;
  if (!second || s >= 0.8) return best;
  if (s >= 0.5) return chance() < 0.22 ? second : best;
  if (chance() >= 0.28) return best;
  const others = scored.slice(1, 3);
  return others[Math.floor(chance() * others.length)];
}
