import { attempt } from '../../core/base/attempt';
import { engineAt } from '../shared/engine';
import { emptyAt, type Point } from './engine/board';
import { gomokuFallback } from './engine/candidates';
import { chooseMove, type Question } from './engine/choose';
import workerAddress from './engine/gomoku-worker?worker&url';
import { gomokuState as game, liveBoard } from './state';

const engine = engineAt<Question, Point>(workerAddress);
/** She needs less than 2 s; a worker that says nothing for so long has died. */
const PATIENCE = 4000;

/** What she finds beside the page; null when she could not think there. */
export function think(): Promise<Point | null> {
  return engine.ask(question(), PATIENCE);
}

/** Her move. Without a thought she thinks on the page, and if that fails too, any sensible point will do. */
export function settle(thought: Point | null): Point {
  const board = liveBoard();
  const point = thought ?? attempt(() => chooseMove(question()));
  return point && emptyAt(board, point.x, point.y) ? point : gomokuFallback(board, game.moves);
}

function question(): Question {
  const { moves, strength, avoidPoint, learnCtx } = game;
  return { moves, strength, avoidPoint, learnCtx };
}

export const prepareToThink = engine.prepare;

/** Whoever leaves the games takes her mind off them. */
export const stopThinking = (): void => engine.dismiss();
