/*
 * Runs a game from the choice of level to its last stone. A tap places the member's stone, hands
 * over the turn and plans `aiMove`, which takes back or thinks and then places hers. Both sides go
 * through `place`, which ends the game on a five or a full board, so callers check `over` before
 * they pass the turn on.
 */
import { attempt } from '../../core/base/attempt';
import { toast } from '../../shell/frame/toast';
import { closeCard, layer, paint, show } from '../hub/layer';
import { lookAtTop } from '../shared/cards-in-sight';
import { GameLearn } from '../shared/learn/game-learn';
import { wakeSound } from '../shared/tones';
import { emptyAt, type Point, SIZE, type Side, winAt } from './engine/board';
import { finish } from './finish';
import { maybeAiUndo } from './her-undo';
import { isLevel, LEVELS } from './levels';
import { sfxInvalid, sfxMove } from './sounds';
import { gomokuState as game, liveBoard, newGame, plans } from './state';
import { prepareToThink, settle, think } from './thinking';
import { FIRST_WORDS, pickLine } from './words';

/** Before she answers a stone. */
export const HER_PAUSE = 620;

export function pickDifficulty(key: string | undefined): void {
  if (!isLevel(key)) return;
  game.difficulty = key;
  startGame();
}

export function startGame(): void {
  // Comes first, so that no answer planned for the old game lands in the new one.
  leaveGame();
  // Fills the same object, which other modules hold; the difficulty is not part of `newGame` and
  // survives.
  Object.assign(game, newGame(), {
    strength: LEVELS[game.difficulty].strength(),
    learnCtx: attempt(() => GameLearn.snapshot('gomoku')) ?? null,
    bubble: attempt(() => GameLearn.hint('gomoku')) || FIRST_WORDS,
  });
  prepareToThink();
  show('game');
  lookAtTop(layer.element);
}

/** Whatever the game still waited for does not come any more. */
export function leaveGame(): void {
  plans.drop();
  game.pendingUndo = false;
  game.undoBusy = false;
  closeCard();
}

/** The member touches the board. */
export function handleTap({ x, y }: Point): void {
  if (game.over || game.turn !== 'p' || game.undoBusy) return;
  wakeSound();
  if (!emptyAt(liveBoard(), x, y)) {
    sfxInvalid();
    toast('这个交叉点已经有子了');
    return;
  }
  // Whoever plays on has no question any more.
  closeCard();
  place(x, y, 1);
  if (game.over) return;
  // From here on taps are ignored until she has placed her stone.
  game.turn = 'a';
  game.bubble = pickLine('player', game.moves.length);
  paint();
  plans.later(HER_PAUSE, aiMove);
}

/** Her turn: she takes back, or she moves. */
export async function aiMove(): Promise<void> {
  if (game.over || maybeAiUndo()) return;
  // Taken before the wait: after a restart `over` is false again, and only the old signal tells
  // that this thought is stale.
  const { signal } = plans;
  const thought = await think();
  if (signal.aborted || game.over) return;
  const { x, y } = settle(thought);
  place(x, y, 2);
  if (game.over) return;
  game.turn = 'p';
  game.bubble = pickLine('ai', game.moves.length);
  paint();
}

function place(x: number, y: number, v: Side): void {
  game.moves.push({ x, y, v });
  game.undoMarks = [];
  if (v === 1) {
    game.undoLockP = false;
  } else {
    game.undoLockA = false;
    // Only her next stone must avoid the point; `settle` has already read it.
    game.avoidPoint = null;
  }
  sfxMove(v);
  // The five is looked for first, so one made on the last free point wins instead of drawing.
  if (winAt(liveBoard(), x, y, v)) finish(v === 1 ? 'win' : 'lose');
  else if (game.moves.length === SIZE * SIZE) finish('draw');
}
