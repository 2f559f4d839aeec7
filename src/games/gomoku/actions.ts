import { AudioBus } from '../../core/sound/audio-bus';
import { toast } from '../../shell/frame/toast';
import { addGomoku } from '../hub/gomoku';
import { addManners, closeCard, layer, paint, show } from '../hub/layer';
import { showHub, showRecords, stopOtherBgm } from '../hub/open';
import { stage } from '../hub/stage';
import { lookAtBoard } from '../shared/cards-in-sight';
import type { Controls } from '../shared/controls';
import { mustWait } from '../shared/history';
import { bindBoard } from './board-touch';
import { drawBoards } from './board-view';
import { doClaim } from './claim';
import { answerAiUndo } from './her-undo-answer';
import { gomokuHistory } from './history';
import { gomokuMusic } from './music';
import { askPlayerUndo, confirmPlayerUndo } from './player-undo';
import { answerDraw, askConfirmBack, askDraw, askResign, askRestart, doResign } from './questions';
import { SCREENS } from './screens';
import { gomokuState as game, isPlaying } from './state';
import { stopThinking } from './thinking';
import { handleTap, leaveGame, pickDifficulty, startGame } from './turns';
// After those of the hub, which hold for every game.
import './gomoku.css';

/** Every control of gomoku by the name in its `data-gm`, which those of the hub carry, too. */
export const controls = {
  pick: showGomoku,
  diff: (control) => pickDifficulty(control?.dataset.d),
  detail: (control) => openDetail(Number(control?.dataset.i) || 0),
  claim: (control) => doClaim(control?.dataset.of === 'day'),
  'close-result': () => {
    closeCard();
    lookAtBoard(layer.element);
    toast('已关闭结算，青色虚线圈是芷歌最后一步');
  },

  undo: askPlayerUndo,
  'undo-confirm': thenClosed(confirmPlayerUndo),
  'undo-cancel': closeCard,
  'undo-agree': () => answerAiUndo(true),
  'undo-refuse': () => answerAiUndo(false),
  draw: askDraw,
  'draw-yes': thenClosed(answerDraw),
  'draw-no': closeCard,
  resign: askResign,
  'resign-yes': thenClosed(doResign),
  'resign-no': closeCard,
  'restart-ask': () => (game.over ? startGame() : askRestart()),
  'restart-yes': startGame,
  'restart-no': closeCard,
  'detail-back': showRecords,
  'confirm-back': showHub,
  'cancel-back': closeCard,
} satisfies Controls;

addManners({
  controls,
  entered() {
    const { element, left: signal } = layer;
    if (element) bindBoard(element, signal, handleTap);
    window.addEventListener('resize', paint, { signal });
  },
  left: stopThinking,
  unanswered: () => answerAiUndo(false),
});

addGomoku({
  screens: SCREENS,
  music: gomokuMusic,
  isPlaying,
  drawBoards,
  askBack: askConfirmBack,
  leave: leaveGame,
});

/** An answer closes its question first: what follows may bring up a card of its own. */
function thenClosed(answer: () => void): () => void {
  return () => {
    closeCard();
    answer();
  };
}

/** The levels. The music begins anew with them. */
export function showGomoku(): void {
  leaveGame();
  stopOtherBgm();
  if (stage.bgmOn) gomokuMusic.start();
  show('pick');
}

/** Looks at a finished game again. */
function openDetail(i: number): void {
  if (mustWait(isPlaying())) return;
  const record = gomokuHistory()[i];
  if (!record) {
    toast('这条记录不存在了');
  } else if (!record.mv) {
    toast('旧版本记录不含棋谱，无法回看');
  } else {
    leaveGame();
    AudioBus.stopAll();
    game.replayed = i;
    show('detail');
  }
}
