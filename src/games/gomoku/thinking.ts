import { attempt } from '../../core/attempt';
import { engineAt } from '../shared/engine';
import { emptyAt, type Point } from './engine/board';
import { gomokuFallback } from './engine/candidates';
import { chooseMove, type Question } from './engine/choose';
import workerAddress from './engine/gomoku-worker?worker&url';
import { gomokuState as game, liveBoard } from './state';

const engine = engineAt<Question, Point>(workerAddress);
/** She needs less than 2 s; a worker that says nothing for so long has died. */
const PATIENCE = 4000;

/** Her next move. Without a worker she thinks on the page, and without a thought she plays any point. */
export async function herMove(): Promise<Point> {
  const { moves, strength, avoidPoint, learnCtx } = game;
  const question = { moves, strength, avoidPoint, learnCtx };
  const point =
    (await engine.ask(question, PATIENCE)) ?? attempt(() => chooseMove(question)) ?? null;
  const board = liveBoard();
  return point && emptyAt(board, point.x, point.y) ? point : gomokuFallback(board, moves);
}

/** Whoever leaves the games takes her mind off them. */
export const stopThinking = (): void => engine.dismiss();
