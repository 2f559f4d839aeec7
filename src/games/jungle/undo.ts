import { toast } from '../../shell/frame/toast';
import { openAsk } from './ask';
import type { Step } from './board';
import { game, takeBack, wayBack } from './game';
import { render } from './layer';
import { MANNERS } from './levels';
import { plans } from './plans';
import { scheduleAi } from './play';
import { undoCard } from './screens/cards';
import { mayAskUndo } from './screens/game';
import { playSfx } from './sounds';
import { cards, stage } from './stage';

/** ms that pieces take to go back, and that their way then stays on the board. */
const GOING_BACK = 560;
const SHOWN = 2600;

const myLastMove = (): Step | null => game.moveLog.findLast(({ side }) => side === 'r') ?? null;

/** The member thinks about asking her. */
export function askUndo(): void {
  const snapshot = game.undoStack.at(-1);
  if (!snapshot || !mayAskUndo()) return;
  const back = snapshot.moveCount;
  const words = back ? `我想退回第 ${back} 手之前，芷歌会同意吗？` : '我想退回开局，芷歌会同意吗？';
  openAsk({ draw: () => undoCard(back), agreed: requestUndoToAi }, myLastMove(), words);
}

/** She answers at once. A refusal costs nothing but the question of this turn. */
function requestUndoToAi(): void {
  if (game.undoThisTurn) {
    game.speech = '这一回合已经悔过一次了，等我走完这一步再申请吧。';
    toast('同一回合只能悔棋一次');
  } else if (Math.random() < MANNERS[stage.level].refuses) {
    game.undoThisTurn = true;
    game.speech = '这一手我不想让你退回去，我们再好好下一回合吧。';
    toast('芷歌不同意悔棋');
  } else {
    doUndo();
  }
  render();
}

/** Takes back the member's last move and her answer to it. */
function doUndo(): void {
  if (!mayAskUndo()) return;
  plans.drop();
  const move = myLastMove();
  const before = game.board;
  takeBack();
  game.returned = game.board.flatMap((piece) => (piece && !before.includes(piece) ? [piece] : []));
  game.undoLeft -= 1;
  game.undoThisTurn = true;
  game.undoing = true;
  game.speech = '芷歌同意了，我把这一步退回去。';
  toast(`芷歌同意悔棋：${game.moveCount ? `第 ${game.moveCount} 手之前` : '退回开局'}`);
  playSfx('undo');
  plans.later(GOING_BACK, () => {
    Object.assign(game, { undoing: false, returned: [], undoGuide: move && wayBack(move) });
    plans.later(SHOWN, () => {
      if (!cards.card?.isDocked) game.undoGuide = null;
      render();
    });
    render();
  });
}

/** The member's answer to her question. If she may, she moves again from before the capture. */
export function resolveAiAsk(isAgreed: boolean): void {
  if (!game.aiUndoAsk) return;
  game.aiUndoAsk = false;
  cards.close();
  game.speech = isAgreed ? '谢谢你，我重新想这一步。' : '好，那我继续下。';
  if (isAgreed) {
    takeBack();
    toast('已撤回这一步，现在轮到芷歌重新走');
    playSfx('undo');
  }
  scheduleAi();
}
