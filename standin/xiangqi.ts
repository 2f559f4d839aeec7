import { choose } from '../src/games/chess/engine/choose';
import { moveToUci, uciToMove } from '../src/games/chess/engine/uci';
import { startBoard } from '../src/games/chess/game';

/** How much it looks at for one move: enough to be strong, and nobody else's request waits for long. */
const NODES = { hard: 300_000, nightmare: 900_000 };

/** Chinese chess as the app itself plays it: black's answer to the moves from the start. */
export function blackMove(history: readonly string[], isNightmare: boolean): string | null {
  const board = startBoard();
  const seen: Record<string, number> = {};
  const plies = history.flatMap((name, i) => {
    const move = uciToMove(name);
    if (!move) return [];
    const [from, to] = [move.from.y * 9 + move.from.x, move.to.y * 9 + move.to.x];
    const p = board[from] ?? '';
    board[to] = p;
    board[from] = '';
    const key = `${keyOf(board)}|${i % 2 ? 'r' : 'b'}`;
    seen[key] = (seen[key] ?? 0) + 1;
    return [{ ...move, p }];
  });
  const { move } = choose({
    board: keyOf(board),
    level: isNightmare ? 3 : 2,
    recent: plies.slice(-6),
    seen,
    ms: 0,
    nodes: isNightmare ? NODES.nightmare : NODES.hard,
  });
  return move && moveToUci(move);
}

const keyOf = (board: readonly string[]) => board.map((piece) => piece || '.').join('');
