import { askAboutMoves } from './ask';
import { cards } from './cards';
import { evaluate } from './engine/evaluate';
import { BLACK, VALUE } from './engine/pieces';
import { game, type MoveRecord } from './game';
import { aiLevel } from './levels';
import { moveTextAt } from './move-text';
import { applyRaw, inCheck, isBlack, isRed, position, undoRaw } from './rules';
import { herUndoQuestion } from './screens/questions';
import { chessMoveBrief, reportTrace } from './trace';

/** From which loss on she minds, and how often she then asks. The stronger she plays, the prouder she is. */
const MINDS = { 0: 80, 1: 80, 2: 60, 3: 45 };
const ASKS = { 0: 0.16, 1: 0.34, 2: 0.62, 3: 0.92 };

/** Whether she asks to take her last move back, now that the player's answer has hurt. Her turn waits then. */
export function maybeAiUndo(): boolean {
  const count = game.moves.length;
  const [hers, mine] = game.moves.slice(-2);
  // A card that the player is reading comes first.
  const isFree = !cards.card && !game.pendingUndo && !game.undoBusy;
  const mayAsk = isFree && game.undoLeftA > 0 && !game.undoLockA;
  if (!mayAsk || count < 4 || !hers || !mine || !isBlack(hers.p) || !isRed(mine.p)) return false;
  const { lost, drop, evalNow } = damageOf(mine);
  const hurts =
    drop >= MINDS[aiLevel()] || (lost >= 100 && evalNow <= -30) || (drop >= 35 && inCheck('b'));
  if (!hurts || Math.random() >= ASKS[aiLevel()]) return false;

  game.undoLeftA -= 1;
  game.undoLockA = true;
  game.bubble = '等等，这一步我想收回。刚才那手没看到你的杀。';
  const [her, my] = [moveTextAt(hers, count - 2), moveTextAt(mine, count - 1)];
  askAboutMoves({ draw: () => herUndoQuestion(her, my, game.undoLeftA), needsAnswer: true }, [
    { ...hers, side: 'b' },
    { ...mine, side: 'r' },
  ]);
  game.pendingUndo = 'a';
  const briefs = { ai: chessMoveBrief(hers), mine: chessMoveBrief(mine) };
  reportTrace('ai-ask-undo', { ...briefs, lost, drop: Math.round(drop), evalNow });
  return true;
}

/** What the player's last move has cost her. */
function damageOf(mine: MoveRecord) {
  const evalNow = evaluate(position(), BLACK);
  undoRaw(mine, mine.c);
  const evalBefore = evaluate(position(), BLACK);
  applyRaw(mine);
  return { lost: VALUE[mine.c] ?? 0, drop: evalBefore - evalNow, evalNow };
}
