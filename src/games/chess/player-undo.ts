import { bondLevel } from '../../hut/coins/bond';
import { toast } from '../../shell/frame/toast';
import { askAboutMoves } from './ask';
import { cards } from './cards';
import { startTimer } from './clock';
import { game } from './game';
import { ensureBoardState } from './integrity';
import { render } from './layer';
import { aiLevel } from './levels';
import { moveTextAt } from './move-text';
import { isBlack, isRed } from './rules';
import { undoQuestion } from './screens/questions';
import { removePair } from './take-back';
import { reportTrace } from './trace';

const HER_ANSWER = 760;
/** By the level: the better she plays, the less she gives away. */
const WILLING = { 0: 0.7, 1: 0.68, 2: 0.52, 3: 0.48 };
const MOST_WILLING = 0.7;

export function askUndo(): void {
  if (!ensureBoardState()) {
    toast('棋盘已自动校正，请重新查看局面');
    render();
    return;
  }
  if (game.over || game.turn !== 'r' || game.pendingUndo || game.undoBusy || game.pendingFinish) {
    return;
  }
  const count = game.moves.length;
  const [mine, hers] = game.moves.slice(-2);
  if (!game.undoLeftP) toast('本局悔棋次数已经用完');
  else if (game.undoLockP) toast('先走一手，才能再次悔棋');
  else if (!mine || !hers || !isRed(mine.p) || !isBlack(hers.p)) {
    toast('现在没有可以撤回的完整一步');
  } else {
    const [my, her] = [moveTextAt(mine, count - 2), moveTextAt(hers, count - 1)];
    askAboutMoves({ draw: () => undoQuestion(my, her, game.undoLeftP) }, [
      { ...mine, side: 'r' },
      { ...hers, side: 'b' },
    ]);
  }
}

/** The request is spent by asking, whatever she answers. */
export function confirmUndo(): void {
  cards.close();
  const mayAsk = game.undoLeftP > 0 && !game.undoLockP && game.moves.length >= 2;
  if (game.over || game.turn !== 'r' || game.pendingFinish || !mayAsk) return;
  const chance = undoChance();
  game.undoLeftP -= 1;
  game.undoLockP = true;
  game.undoBusy = true;
  reportTrace('player-ask-undo', { chance, left: game.undoLeftP });
  toast('已提交悔棋，等芷歌回应');
  game.bubble = '芷歌看了看棋盘，正在想这一步……';
  render();
  startTimer('undoTimer', HER_ANSWER, () => answer(Math.random() < chance));
}

function answer(agrees: boolean): void {
  game.undoBusy = false;
  if (game.over) return;
  if (!agrees) {
    reportTrace('player-undo-refused');
    game.bubble = '这一步我想保留，不悔棋啦。';
    toast('芷歌拒绝了悔棋，次数已扣除');
  } else if (removePair('player')) {
    reportTrace('player-undo-ok');
    game.bubble = '好吧，这一步我让你重走。';
    toast('芷歌同意了悔棋');
  } else {
    game.undoLeftP += 1;
    reportTrace('player-undo-fail');
    game.bubble = '这一步棋盘状态没能对齐，悔棋没有生效。';
    toast('悔棋没有生效，次数已退回，请重新走一步');
  }
  render();
}

/** How likely she agrees: friends get more, and so does a player who was generous. */
export function undoChance(): number {
  const bond = bondLevel();
  const friendship = bond >= 5 ? 0.09 : bond >= 3 ? 0.05 : 0;
  const thanks = game.undoAgreedAi >= 3 ? 0.04 : 0;
  return Math.min(MOST_WILLING, WILLING[aiLevel()] + friendship + thanks);
}
