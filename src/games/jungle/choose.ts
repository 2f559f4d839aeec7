import { other, type Side } from './animals';
import { applyMove, type Board, enemyDen } from './board';
import type { Habits } from './evaluate';
import { DIFFS, type Level, type LevelKey } from './levels';
import { allMoves, type Move, moveKey } from './moves';
import { INF, negamax, orderMoves, type Search, timeUp } from './search';

export interface Question {
  board: Board;
  side: Side;
  level: LevelKey;
  /** Moves played by both sides. */
  moveCount: number;
  /** The move that the member's undo took back: she plays another one, if there is any. */
  avoidAiKey: string;
  /** How she began her last games: this one begins differently. */
  recentOpenings: readonly string[];
  habits: Habits;
}

export interface Choice {
  move: Move;
  /** To be remembered among her openings. */
  isOpening?: true;
}

interface Scored {
  move: Move;
  score: number;
}

/** A first move may score this much less than the best. */
const OPENING_MARGIN = 70;
/** Beyond it a score means a forced end. */
const CERTAIN = 50_000;

/** The move that the side plays, or null when it cannot move. */
export function aiChoose(
  question: Question,
  now: () => number,
  random: () => number,
): Choice | null {
  const { board, side, avoidAiKey, habits } = question;
  const all = orderMoves(allMoves(board, side), board, habits);
  const others = all.filter((move) => moveKey(move) !== avoidAiKey);
  const moves = others.length ? others : all;
  const first = moves[0];
  if (!first) return null;
  const winning = moves.find((move) => move.to === enemyDen(side));
  if (winning) return { move: winning };

  const level = DIFFS[question.level];
  const searchDeadline = now() + level.time;
  const search: Search = { now, searchDeadline, nodes: 0, stopped: false, habits };
  const scored = deepen(search, question, moves, level);
  return scored.length ? pickOne(scored, question, level, random) : { move: first };
}

/** Looks one ply further each time. Only a look at all moves counts, so time may run out at any point. */
function deepen(search: Search, question: Question, moves: Move[], level: Level): Scored[] {
  const slack = slackFor(question, level);
  let complete: Scored[] = [];
  for (let depth = 1; depth <= level.depth; depth++) {
    const scored = scoreAll(search, question, moves, depth, slack);
    if (!scored) break;
    complete = scored;
    if (isSettled(scored)) break;
  }
  return complete;
}

/** There is no choice, or the end is certain: looking further would change nothing. */
function isSettled(scored: Scored[]): boolean {
  return scored.length === 1 || Math.abs(Math.max(...scored.map(({ score }) => score))) > CERTAIN;
}

function scoreAll(
  search: Search,
  { board, side }: Question,
  moves: Move[],
  depth: number,
  slack: number,
): Scored[] | null {
  const scored: Scored[] = [];
  let best = -INF;
  for (const move of moves) {
    if (timeUp(search)) return null;
    const next = applyMove(board, move);
    const floor = best - slack;
    const score = -negamax(search, next, other(side), depth - 1, -INF, -floor, 1);
    scored.push({ move, score });
    best = Math.max(best, score);
  }
  return timeUp(search) ? null : scored;
}

/**
 * A move that is worse than the best so far is only known to be worse, not by how much. Where she may
 * play a slightly weaker one, the search has to tell a weaker move from one that gives a piece away.
 */
function slackFor({ moveCount }: Question, level: Level): number {
  const margins = [
    moveCount <= 1 ? OPENING_MARGIN : 0,
    varietyOf(level, moveCount),
    moveCount <= 3 && level.open > 1 ? level.margin : 0,
  ];
  const widest = Math.max(...margins);
  return widest && widest + 1;
}

const varietyOf = (level: Level, moveCount: number): number =>
  level.variety * (moveCount < 5 ? 1.8 : 1);

/** The best move, or one that is nearly as good, so that no two games are the same. */
function pickOne(
  scored: Scored[],
  { moveCount, recentOpenings }: Question,
  level: Level,
  random: () => number,
): Choice {
  const ranked = [...scored].sort((a, b) => b.score - a.score);
  const best = ranked[0] as Scored;
  const within = (list: Scored[], margin: number) =>
    list.filter(({ score }) => score >= best.score - margin);
  const anyOf = (list: Scored[]) => (list[Math.floor(random() * list.length)] ?? best).move;

  if (moveCount <= 1 && scored.length > 1) {
    const fresh = within(scored, OPENING_MARGIN).filter(
      ({ move, score }) => score > -CERTAIN && !recentOpenings.includes(moveKey(move)),
    );
    if (fresh.length) return { move: anyOf(fresh), isOpening: true };
  }
  if (level.variety > 0) {
    const pool = within(scored, varietyOf(level, moveCount));
    if (pool.length > 1 && random() < level.pick) return { move: anyOf(pool) };
  }
  if (moveCount <= 3) {
    const top = within(ranked.slice(0, level.open), level.margin).filter(
      ({ score }) => score > -CERTAIN,
    );
    if (top.length > 1 && random() < level.openPick) return { move: anyOf(top) };
  }
  return { move: best.move };
}
