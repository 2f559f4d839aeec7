import { engineAt } from '../shared/engine';
import { DEN, dist } from './board';
import { aiChoose, type Choice, type Question } from './choose';
import type { Answer } from './jungle-worker';
import workerAddress from './jungle-worker?worker&url';
import { DIFFS } from './levels';
import { allMoves, type Move } from './moves';

const engine = engineAt<Question, Answer>(workerAddress);

/** ms that she may take longer than her level allows. */
const PATIENCE = 1400;

/** Her move, found beside the page; null when she has none. Whoever aborts does not want to know it. */
export async function think(question: Question, signal: AbortSignal): Promise<Choice | null> {
  signal.addEventListener('abort', engine.abandon);
  const answer = await engine.ask(question, DIFFS[question.level].time + PATIENCE);
  signal.removeEventListener('abort', engine.abandon);
  return answer || signal.aborted ? (answer?.choice ?? null) : thinkHere(question);
}

export const prepareToThink = engine.prepare;

/** Whoever leaves the game takes her mind off it. */
export const stopThinking = (): void => engine.dismiss();

/** Without its worker, or when that takes too long, the page waits for a quick move. */
function thinkHere(question: Question): Choice | null {
  try {
    return aiChoose({ ...question, level: 'easy' }, () => performance.now(), Math.random);
  } catch {
    const move = fallbackAiMove(question);
    return move && { move };
  }
}

/** A capture, or a step that keeps to her den. */
function fallbackAiMove({ board, side }: Question): Move | null {
  const worth = ({ cap, to }: Move) => (cap ? 100 : 0) - dist(to, DEN.b);
  return allMoves(board, side).sort((a, b) => worth(b) - worth(a))[0] ?? null;
}
