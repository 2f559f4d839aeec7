import { toast } from '../../shell/frame/toast';
import { wakeSound } from '../shared/tones';
import { badMoveFx } from './board-view';
import { cards } from './cards';
import type { Move, Place } from './engine/squares';
import { game } from './game';
import { scheduleAiTurn } from './her-turn';
import { ensureBoardState } from './integrity';
import { render } from './layer';
import { moveText } from './move-text';
import { playMove } from './play-move';
import { noTargetReason, whyNot } from './reasons';
import { at, isRed, legalFor, matingReply, samePlace } from './rules';
import { mateWarning } from './screens/questions';
import { sfxInvalid, sfxSelect } from './sounds';
import { stopThinking } from './thinking';

const HER_PAUSE = 620;

export const isPlayersTurn = (): boolean =>
  !cards.card &&
  !game.over &&
  game.turn === 'r' &&
  !game.aiThinking &&
  !game.pendingUndo &&
  !game.undoBusy &&
  !game.pendingWarn &&
  !game.pendingFinish;

/** The player touched this point of the board. */
export function tap(place: Place): void {
  if (!isPlayersTurn()) return;
  wakeSound();
  const piece = at(place.x, place.y);
  const { selected } = game;
  if (selected && game.targets.some((target) => samePlace(target, place))) {
    game.selected = null;
    game.targets = [];
    tryMove({ from: selected, to: place });
  } else if (isRed(piece)) {
    select(place, !selected);
  } else if (selected) {
    refuse(place, whyNot(at(selected.x, selected.y), selected, place));
  } else if (piece) {
    refuse(null, '先点你自己的红子，再点要去的落点');
  }
}

/** `explains`: why it can go nowhere, if so. */
function select(place: Place, explains: boolean): void {
  game.selected = place;
  game.targets = legalFor(place.x, place.y);
  sfxSelect();
  if (explains && !game.targets.length) toast(noTargetReason(at(place.x, place.y), place));
  render();
}

function refuse(place: Place | null, reason: string): void {
  sfxInvalid();
  if (place) badMoveFx(place);
  toast(reason);
}

/** Asks first when the move would let her mate at once. */
function tryMove(move: Move): void {
  if (!isReady('棋盘状态刚刚校正过，请重新走子。')) return;
  const reply = matingReply(move);
  if (!reply) {
    commit(move);
    return;
  }
  game.pendingWarn = move;
  const taker = at(reply.from.x, reply.from.y);
  cards.open({ draw: () => mateWarning(moveText(taker, reply)), needsAnswer: true });
}

export function confirmWarn(): void {
  const move = game.pendingWarn;
  game.pendingWarn = null;
  cards.close();
  if (move) commit(move);
}

export function cancelWarn(): void {
  if (!game.pendingWarn) return;
  game.pendingWarn = null;
  cards.close();
  render();
}

function commit(move: Move): void {
  if (!isReady('棋盘状态刚刚校正过，请再看一眼再落子。')) return;
  if (!isRed(at(move.from.x, move.from.y))) {
    say('这一步的起点已经变了，请重新选子。');
    return;
  }
  stopThinking();
  if (!playMove(move, 'r')) {
    ensureBoardState();
    toast('棋盘已自动校正，请重新落子');
    say('刚才盘面有点异常，这一步已撤回，请重新走。');
    return;
  }
  game.undoLockP = false;
  if (!game.pendingFinish) scheduleAiTurn(HER_PAUSE);
  render();
}

/** Whether the player may move on a board that is sound. A board that was not is said to be mended. */
function isReady(mended: string): boolean {
  if (!ensureBoardState()) {
    say(mended);
    return false;
  }
  return !game.over && game.turn === 'r' && !game.pendingFinish;
}

function say(words: string): void {
  game.bubble = words;
  render();
}
