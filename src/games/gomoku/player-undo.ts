/*
 * Takes the member's request to have a stone back from the question to her answer. Asking only
 * marks the last pair and opens a card; confirming spends the request, locks the next one and
 * plans her answer. While she thinks, `undoBusy` keeps taps off the board. A granted request
 * removes both stones, so the turn stays with the member.
 */
import { html } from '../../core/markup/html';
import { bondLevel } from '../../hut/coins/bond';
import { toast } from '../../shell/frame/toast';
import { openCard, paint } from '../hub/layer';
import { ask } from './ask';
import { LEVELS } from './levels';
import { gomokuState as game, plans } from './state';
import { lastPair, markPair, moveText, removeLastPair, unmark } from './take-back';

const HER_ANSWER = 720;
/**
 * Hard comes closest with every bonus: 0.56 + 0.09 + 0.04 = 0.69.
 */
const MOST = 0.7;

/** The member would like to have their last stone back, and her answer with it. */
export function askPlayerUndo(): void {
  if (game.over || game.turn !== 'p' || game.undoBusy) return;
  const pair = lastPair(1);
  if (!game.undoLeftP) toast('本局悔棋次数已经用完');
  else if (game.undoLockP) toast('先落一手，才能再次悔棋');
  else if (!pair) toast('现在没有可以撤回的棋');
  else if (openCard({ draw: undoSheet(moveText(pair[0]), moveText(pair[1])), gone: unmark })) {
    markPair(pair);
    paint();
  }
}

const undoSheet = (mine: string, hers: string) =>
  ask(
    '要悔棋吗？',
    html`将撤回你${mine}，以及芷歌${hers}。<br>本局你还有 <b>${game.undoLeftP}</b> 次悔棋；无论芷歌是否同意，这次都会计入次数。`,
    ['再想想', 'undo-cancel'],
    ['确定悔棋', 'undo-confirm'],
  );

/** A request is spent by asking. */
export function confirmPlayerUndo(): void {
  if (game.over || game.turn !== 'p' || !game.undoLeftP || game.undoLockP || !lastPair(1)) return;
  game.undoLeftP -= 1;
  // Holds until `place` puts down the member's next stone, even if she refuses.
  game.undoLockP = true;
  game.undoBusy = true;
  game.bubble = '芷歌低头看了看棋盘，正在想这一步……';
  toast('已提交悔棋，等芷歌回应');
  paint();
  const chance = undoChance();
  plans.later(HER_ANSWER, () => {
    game.undoBusy = false;
    // The member may have resigned during the wait; a finished game keeps its stones.
    if (game.over) return;
    const isGranted = Math.random() < chance;
    if (isGranted) removeLastPair();
    game.bubble = isGranted
      ? '好吧，这一步我确实没算清，让你重下一手。'
      : '这一步我想保留，不悔棋啦。你继续下吧。';
    toast(isGranted ? '芷歌同意了悔棋' : '芷歌拒绝了悔棋，次数已扣除');
    paint();
  });
}

/** She is kinder to whom she knows well, and to whom has been kind to her. */
function undoChance(): number {
  // On normal, with a bond of 3 and three of her requests granted: 0.46 + 0.05 + 0.04 = 0.55.
  const bond = bondLevel();
  const known = bond >= 5 ? 0.09 : bond >= 3 ? 0.05 : 0;
  const thanks = game.undoAgreedAi >= 3 ? 0.04 : 0;
  return Math.min(MOST, LEVELS[game.difficulty].grantsUndo + known + thanks);
}
