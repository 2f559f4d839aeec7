import { toast } from '../../shell/frame/toast';
import { clock, startTimer, stopTimer } from './clock';
import type { Move } from './engine/squares';
import { finish } from './finish';
import { game } from './game';
import { maybeAiUndo } from './her-undo';
import { ensureBoardState } from './integrity';
import { render } from './layer';
import { chosen, serverLevel } from './levels';
import { playMove } from './play-move';
import { allLegal, boardKey, sameMove } from './rules';
import { chooseAiMoveAsync } from './server-engine';
import { chooseAiMoveSync, searchSerial, stopThinking } from './thinking';

/** How long she may take before she has to play something. */
const GUARD = { easy: 6_000, medium: 8_000, hard: 20_000, nightmare: 30_000, random: 12_000 };
/** For moves that the page has to wait for. */
const QUICK = 900;
const SECOND_TRY = 1_200;

export function scheduleAiTurn(ms: number): void {
  game.aiThinking = true;
  startTimer('aiTimer', ms, () => void aiTurn());
}

export async function aiTurn(): Promise<void> {
  stopTimer('aiTimer');
  const isSound = ensureBoardState();
  const isHers = game.turn === 'b' && !game.over && !game.pendingWarn && !game.pendingFinish;
  if (!isSound || !isHers || maybeAiUndo()) {
    if (!isSound) game.bubble = '棋盘状态刚刚校正过，请你重新走一步。';
    game.aiThinking = false;
    render();
    return;
  }
  stopThinking();
  const serial = searchSerial;
  const board = boardKey();
  game.aiThinking = true;
  render();
  const patience = GUARD[serverLevel() || chosen.difficulty];
  startTimer('aiGuardTimer', patience, () => playQuickly(QUICK, '芷歌思考超时，已自动走一步。'));

  const move = await chooseAiMoveAsync(patience).catch(() => null);
  // Another turn, another game, or her patience has ended: this answer belongs to nobody.
  if (serial !== searchSerial) return;
  if (move) {
    stopThinking();
    applyAiMove(move, board);
  } else {
    game.bubble = '线上这一手没有回来，我改用本地棋力接着下。';
    toast('芷歌正在本地重算这一手。');
    render();
    playQuickly(SECOND_TRY, '芷歌这一手没有算出合法应手，本局按和棋处理。');
  }
}

/** She has to move now: what a short look finds, else any legal move; without one the game is drawn. */
function playQuickly(ms: number, reason: string): void {
  stopThinking();
  const move = quickMove(ms);
  if (move) applyAiMove(move, boardKey());
  else finish('draw', reason);
}

function quickMove(ms: number): Move | null {
  try {
    const move = chooseAiMoveSync(ms);
    if (move) return move;
  } catch {
    // A search that fails leaves the choice to chance.
  }
  const moves = allLegal('b');
  return moves[Math.floor(Math.random() * moves.length)] ?? null;
}

/** Plays her move if it still fits. If not, the watch begins her turn anew, should it still be hers. */
function applyAiMove(move: Move, board: string): void {
  if (game.over || game.turn !== 'b' || game.pendingFinish) return;
  if (!ensureBoardState() || boardKey() !== board) {
    game.bubble = '棋盘刚刚被校正过，芷歌这一手作废，请你重新走。';
  } else if (!allLegal('b').some((legal) => sameMove(legal, move))) {
    game.bubble = '这一步在当前盘面不合法，芷歌重新算。';
  } else if (playMove(move, 'b')) {
    game.undoLockA = false;
    game.aiAvoid = null;
  } else {
    game.bubble = '刚才盘面有点异常，芷歌这一手已撤回。';
    toast('棋盘已自动校正，请继续走子');
  }
  render();
}

/** Looks every second whether it is her turn and nothing drives it. */
export function startTurnWatch(): void {
  clock.turnWatchTimer ||= window.setInterval(watch, 1_000);
}

export function stopTurnWatch(): void {
  clearInterval(clock.turnWatchTimer);
  clock.turnWatchTimer = 0;
}

function watch(): void {
  const isDriven = clock.aiTimer || clock.aiGuardTimer;
  const waits = game.pendingWarn || game.pendingFinish || game.pendingUndo || game.undoBusy;
  if (game.over || document.hidden || game.turn !== 'b' || waits || isDriven) return;
  void aiTurn();
}
