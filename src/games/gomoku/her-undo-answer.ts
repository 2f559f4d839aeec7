import { closeCard, paint } from '../hub/layer';
import { gomokuState as game, plans } from './state';
import { removeLastPair } from './take-back';
import { aiMove, HER_PAUSE } from './turns';

/** She has thought already. */
const SHORT_PAUSE = 320;

/** The member lets her take back, or not; either way it is her turn. */
export function answerAiUndo(agree: boolean): void {
  if (!game.pendingUndo) return;
  game.pendingUndo = false;
  closeCard();
  if (agree) {
    game.undoAgreedAi += 1;
    game.undoLockP = false;
    removeLastPair();
  }
  game.bubble = agree ? '谢谢你，那我就重新想一步。' : '好，那我继续按原来的下。';
  paint();
  plans.later(agree ? HER_PAUSE : SHORT_PAUSE, aiMove);
}
