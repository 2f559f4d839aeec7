import { game, type MoveRecord, type Side, START_KEY, startBoard } from './game';
import { applyRaw, boardKey, posKey, sideOf } from './rules';

/** Sixty moves of each side. */
const NO_CAPTURE_LIMIT = 120;

/** Counts the position after a ply, once `turn` names the next side. */
export function notePosition(): void {
  const key = posKey();
  game.posCounts[key] = (game.posCounts[key] ?? 0) + 1;
  game.posHistory.push(key);
}

/** Positions from before a take-back stay counted, the ones taken back do not. */
export function rebuildPositionCounts(): void {
  const board = startBoard();
  game.posCounts = {};
  game.posHistory = [START_KEY];
  for (const [i, move] of game.moves.entries()) {
    applyRaw(move, board);
    const key = `${boardKey(board)}|${i % 2 ? 'r' : 'b'}`;
    game.posCounts[key] = (game.posCounts[key] ?? 0) + 1;
    game.posHistory.push(key);
  }
}

/**
 * How far this side has gone in checking without end: 2 rounds that brought the same position back, 3 when
 * it took three. Checks that lead somewhere new never count. `plies`: as the game stood then.
 */
export function checkLoopRounds(side: Side, plies: number = game.moves.length): 0 | 2 | 3 {
  if (plies < 4 || game.posHistory.length < plies + 1) return 0;
  const isLoop = (length: number) =>
    plies >= length &&
    game.posHistory[plies] === game.posHistory[plies - length] &&
    game.moves.slice(plies - length, plies).every((ply) => sideOf(ply.p) !== side || ply.chk);
  if (isLoop(6)) return 3;
  return isLoop(4) ? 2 : 0;
}

/** The most common loop takes two rounds and never three: whoever goes on after the warning loses. */
export function losesByChecking(side: Side): boolean {
  const rounds = checkLoopRounds(side);
  return rounds === 3 || (rounds === 2 && checkLoopRounds(side, game.moves.length - 2) === 2);
}

/** A side that checks in a loop is warned and judged; its game does not slip away as a draw. */
export function isDraw(ignoreRepeat: boolean): boolean {
  if (ignoreRepeat) return false;
  return game.noCapturePlies >= NO_CAPTURE_LIMIT || (game.posCounts[posKey()] ?? 0) >= 3;
}

/** How many of a side's latest moves in a row gave check. */
export function checkStreak(side: Side): number {
  const own = game.moves.filter((ply: MoveRecord) => sideOf(ply.p) === side).reverse();
  const end = own.findIndex((ply) => !ply.chk);
  return end < 0 ? own.length : end;
}
