import { toast } from '../../shell/frame/toast';
import { cards } from './cards';
import { game } from './game';
import { scheduleAiTurn } from './her-turn';
import { render } from './layer';
import { removePair } from './take-back';
import { reportTrace } from './trace';

const NEW_THOUGHT = 620;
const GO_ON = 320;

/** The player's answer to her wish to take a move back. Either way it is her turn again. */
export function answerAiUndo(agree: boolean): void {
  if (!game.pendingUndo) return;
  game.pendingUndo = '';
  cards.close();
  reportTrace('ai-undo-answer', { agree });
  const undone = game.moves.at(-2);
  let pause = GO_ON;
  if (!agree) {
    reportTrace('ai-undo-refused');
    game.bubble = '好，那我继续按原来的下。';
  } else if (removePair('ai')) {
    game.aiAvoid = undone ?? null;
    game.undoAgreedAi += 1;
    game.undoLockP = false;
    pause = NEW_THOUGHT;
    reportTrace('ai-undo-ok');
    game.bubble = '谢谢你，那我重新想一步。';
  } else {
    game.undoLeftA += 1;
    game.undoLockP = false;
    reportTrace('ai-undo-fail');
    game.bubble = '这次悔棋没能撤回，我先按原来的局面继续。';
    toast('悔棋没有生效，次数已退回');
  }
  scheduleAiTurn(pause);
  render();
}
