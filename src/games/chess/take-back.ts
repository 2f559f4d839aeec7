import { startRewind } from './board-view';
import { cancelFinishSoon } from './finish';
import { game, type MoveRecord } from './game';
import { ensureBoardState, repairBoardFromHistory } from './integrity';
import { samePlace, sideOf } from './rules';
import { boardTrace, chessMoveBrief, chessTrace } from './trace';

/**
 * Takes back the last move of each side. The board is set up anew from the moves that stay, so that it can
 * never be half undone; when that fails, everything is as it was.
 */
export function removePair(who: 'player' | 'ai'): boolean {
  const full = game.moves.map((ply) => ({ ...ply }));
  const [earlier, later] = full.slice(-2);
  if (!earlier || !later) return false;
  const before = { who, ...boardTrace() };
  cancelFinishSoon();
  if (sideOf(earlier.p) === sideOf(later.p)) {
    const [a, b] = [earlier, later].map(chessMoveBrief);
    chessTrace('remove-pair-fail', { who, why: 'side-order', before, a, b });
    return false;
  }
  game.moves = game.moves.slice(0, -2);
  if (!repairBoardFromHistory() || game.moves.length !== full.length - 2) {
    game.moves = full;
    ensureBoardState();
    const { board, inv } = boardTrace();
    chessTrace('remove-pair-fail', { who, why: 'rebuild', before, board, inv });
    return false;
  }
  startRewind(homeward(earlier, later));
  game.undoMarks = [];
  game.over = false;
  game.result = '';
  const pair = [earlier, later].map(chessMoveBrief);
  chessTrace('remove-pair-ok', { who, before, after: boardTrace(), pair });
  return true;
}

/** Both pieces fly home, the later one first. A piece that was taken right after its move only flies. */
function homeward(earlier: MoveRecord, later: MoveRecord) {
  const retaken = samePlace(earlier.to, later.to);
  return [
    { from: later.to, to: later.from, piece: later.p, taken: retaken ? '' : later.c },
    { from: earlier.to, to: earlier.from, piece: earlier.p, taken: earlier.c },
  ];
}
