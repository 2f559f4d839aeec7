import { game, type MoveRecord, startBoard } from './game';
import { applyRaw, boardKey, inB, sideOf } from './rules';
import { stopThinking } from './thinking';
import { rebuildPositionCounts } from './verdicts';

/**
 * Board and moves must agree before anybody wins, loses or moves. Where they do not, the moves are right
 * and the board is set up from them again.
 */
export function ensureBoardState(): boolean {
  return boardSane() || repairBoardFromHistory();
}

/** How many of each piece stand on the board. */
export function actualInventory(): Record<string, number> {
  const counts: Record<string, number> = {};
  for (const piece of game.board) if (piece) counts[piece] = (counts[piece] ?? 0) + 1;
  return counts;
}

/** Whether the recorded moves, played from the start by turns, lead to this very board. */
function boardSane(): boolean {
  const board = startBoard();
  const fits = game.moves.every((ply, i) => {
    if (!isPlayable(ply) || sideOf(ply.p) !== (i % 2 ? 'b' : 'r')) return false;
    const piece = board[ply.from.y * 9 + ply.from.x];
    return piece === ply.p && applyRaw(ply, board) === (ply.c || '');
  });
  return fits && boardKey(board) === boardKey();
}

/** Plays the recorded moves again and drops for good what does not fit. */
export function repairBoardFromHistory(): boolean {
  stopThinking();
  game.board = startBoard();
  const kept: MoveRecord[] = [];
  for (const ply of game.moves) {
    const piece = isPlayable(ply) ? (game.board[ply.from.y * 9 + ply.from.x] ?? '') : '';
    if (!piece || sideOf(piece) !== (kept.length % 2 ? 'b' : 'r')) continue;
    ply.p = piece;
    ply.c = applyRaw(ply);
    kept.push(ply);
  }
  game.moves = kept;
  game.turn = kept.length % 2 ? 'b' : 'r';
  game.selected = null;
  game.targets = [];
  game.noCapturePlies = kept.length - 1 - kept.findLastIndex((ply) => ply.c);
  rebuildPositionCounts();
  return boardSane();
}

const isPlayable = (ply: MoveRecord): boolean =>
  Boolean(ply.p && ply.from && ply.to) && inB(ply.from.x, ply.from.y) && inB(ply.to.x, ply.to.y);
