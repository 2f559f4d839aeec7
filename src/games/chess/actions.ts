import { toast } from '../../shell/frame/toast';
import { lookAtBoard } from '../shared/cards-in-sight';
import type { Controls } from '../shared/controls';
import { cards } from './cards';
import { doClaim, finish } from './finish';
import { game } from './game';
import { answerAiUndo } from './her-undo-answer';
import { addManners, layer } from './layer';
import { back, closeAndExit, showPick } from './leave';
import { isDifficulty } from './levels';
import { cancelWarn, confirmWarn } from './player-turn';
import { askUndo, confirmUndo } from './player-undo';
import { openDetail, showList } from './replay';
import { resignQuestion, restartQuestion } from './screens/questions';
import { rulesCard } from './screens/rules';
import { left, pick, start } from './start';

/** Every control of the game by the name in its `data-ch`. */
export const controls = {
  back,
  'back-yes': closeAndExit,
  diff: (control) => {
    const level = control?.dataset.d;
    if (isDifficulty(level)) pick(level);
  },
  pick: showPick,
  list: showList,
  detail: (control) => openDetail(Number(control?.dataset.i) || 0),
  'new-game': start,
  rules: () => cards.open({ draw: rulesCard }),
  'close-modal': cards.close,

  undo: askUndo,
  'undo-cancel': cards.close,
  'undo-confirm': confirmUndo,
  'undo-agree': () => answerAiUndo(true),
  'undo-refuse': () => answerAiUndo(false),
  'warn-yes': confirmWarn,
  'warn-no': cancelWarn,

  restart: () => (game.over ? start() : cards.open({ draw: restartQuestion })),
  'restart-yes': start,
  'restart-no': cards.close,
  resign: () => cards.open({ draw: resignQuestion }),
  'resign-yes': () => {
    cards.close();
    finish('lose', '你主动认输，这局按负局记录。', { resign: true, noCoin: true });
  },
  'resign-no': cards.close,

  claim: doClaim,
  'close-result': () => {
    cards.close();
    toast('已关闭结算，棋盘上青色箭头是芷歌最后一步');
    lookAtBoard(layer.element);
  },
} satisfies Controls;

addManners({
  controls,
  left,
  unanswered() {
    cancelWarn();
    answerAiUndo(false);
  },
});
