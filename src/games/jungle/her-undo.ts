import { animalOf, VAL } from './animals';
import { openAsk } from './ask';
import { game } from './game';
import { MANNERS } from './levels';
import { herUndoCard } from './screens/cards';
import { stage } from './stage';

/** Before, nobody has seen enough of the game to regret anything. */
const EARLIEST = 4;

/** Whether she would like to have the piece back that the member has just taken. */
export function wantsBack(): boolean {
  const last = game.moveLog.at(-1);
  if (!last || !game.taken || game.moveCount < EARLIEST) return false;
  if (game.aiUndoThisTurn || game.aiUndoLeft === 0) return false;
  const { regret, asks } = MANNERS[stage.level];
  const loss = VAL[animalOf(game.taken)] - VAL[animalOf(last.p)];
  return loss >= regret && Math.random() < asks;
}

/** The question counts, whatever the member answers. */
export function askBack(): void {
  game.aiUndoThisTurn = true;
  game.aiUndoLeft -= 1;
  game.aiUndoAsk = true;
  game.turn = 'r';
  game.thinking = false;
  openAsk(
    { draw: herUndoCard, needsAnswer: true },
    game.lastMove,
    '刚才那一步我没算到，能让我重走一次吗？',
  );
}
