/*
 * Decides whether she asks to take back the last two stones instead of moving. When `maybeAiUndo`
 * returns true, her card is open and the turn waits for the member's answer.
 */
import { html } from '../../core/markup/html';
import { openCard, paint } from '../hub/layer';
import { ask } from './ask';
import { boardOf, type Stone } from './engine/board';
import { shapeInfo } from './engine/shapes';
import { LEVELS } from './levels';
import { gomokuState as game } from './state';
import { lastPair, markPair, moveText, unmark } from './take-back';

/** At the start of her turn: whether she asks to take back instead of moving. */
export function maybeAiUndo(): boolean {
  const pair = lastPair(2);
  const mayAsk = game.undoLeftA > 0 && !game.undoLockA && game.moves.length >= 4;
  if (!pair || !mayAsk || !isPressed(pair[1])) return false;
  if (Math.random() >= LEVELS[game.difficulty].asksUndo(game.strength)) return false;

  // The try is spent on asking, whatever the answer. It goes down before `herSheet` is called,
  // because the text reads the number left: from 3 it says 2.
  game.undoLeftA -= 1;
  game.undoLockA = true;
  // `answerAiUndo` does nothing unless this is set.
  game.pendingUndo = true;
  game.bubble = '等等……这一步我想收回，刚才那手没防住。';
  const [hers, mine] = pair.map(moveText);
  openCard({ draw: herSheet(hers, mine), needsAnswer: true, gone: unmark });
  markPair(pair);
  paint();
  return true;
}

/** The member's last stone threatens more than she can well answer. */
function isPressed({ x, y }: Stone): boolean {
  // The member's stone is left off first, since `shapeInfo` gives an occupied point no wins and no
  // open threes.
  const { wins, openThrees } = shapeInfo(boardOf(game.moves.slice(0, -1)), x, y, 1);
  return wins >= 1 || openThrees >= 2 || (openThrees === 1 && Math.random() < 0.45);
}

const herSheet = (hers: string | undefined, mine: string | undefined) =>
  ask(
    '芷歌想悔棋',
    html`将撤回芷歌${hers}，你刚下的${mine}也会一并撤回。<br>本局芷歌还剩 <b>${game.undoLeftA}</b> 次；无论你是否同意，这次都会计入次数。`,
    ['拒绝', 'undo-refuse'],
    ['同意', 'undo-agree'],
  );
