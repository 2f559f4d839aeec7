import { choose } from '../src/games/chess/engine/choose';
import { moveToUci, uciToMove } from '../src/games/chess/engine/uci';
import { startBoard } from '../src/games/chess/game';
import { applyRaw, boardKey } from '../src/games/chess/rules';

/** How much it looks at for one move: enough to be strong, and nobody else's request waits for long. */
const NODES = { hard: 300_000, nightmare: 900_000 };

/** Chinese chess as the app itself plays it: black's answer to the moves from the start. */
export function blackMove(history: readonly string[], isNightmare: boolean): string | null {
  const board = startBoard();
  const seen: Record<string, number> = {};
  const plies = history.flatMap((name, i) => {
    const move = uciToMove(name);
    if (!move) return [];
    const p = board[move.from.y * 9 + move.from.x] ?? '';
    applyRaw(move, board);
    const key = `${boardKey(board)}|${i % 2 ? 'r' : 'b'}`;
    seen[key] = (seen[key] ?? 0) + 1;
    return [{ ...move, p }];
  });
  const { move } = choose({
    board: boardKey(board),
    level: isNightmare ? 3 : 2,
    recent: plies.slice(-6),
    seen,
    ms: 0,
    nodes: isNightmare ? NODES.nightmare : NODES.hard,
  });
  return move && moveToUci(move);
}
