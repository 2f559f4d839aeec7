import { choose } from '../../src/games/chess/engine/choose';
import { legalMoves } from '../../src/games/chess/engine/legal';
import { LEVELS, type Level } from '../../src/games/chess/engine/levels';
import { BLACK } from '../../src/games/chess/engine/pieces';
import { Position } from '../../src/games/chess/engine/position';
import { type Move, type Place, plainMove } from '../../src/games/chess/engine/squares';
import { startBoard } from '../../src/games/chess/game';

/** The first plies are drawn by lot, so that no two openings are alike. */
const DRAWN = 4;
const LONGEST = 200;

/** Each opening is played twice, with the sides changed. `share`: of her time and nodes. */
export function play(levels: readonly [Level, Level], games: number, share: number): void {
  const points = [0, 0];
  for (let game = 0; game < games; game++) {
    const first = game % 2;
    const loser = playGame(first ? [levels[1], levels[0]] : levels, share, 1 + (game >> 1));
    for (const player of [0, 1]) {
      const side = first ? 1 - player : player;
      points[player] = (points[player] ?? 0) + (loser === null ? 0.5 : Number(loser !== side));
    }
    console.log(
      `after game ${game + 1}: level ${levels[0]} ${points[0]}, level ${levels[1]} ${points[1]}`,
    );
  }
}

/**
 * Who lost: 0 moved first, 1 second; null is a draw. The engine plays black only, so the board is turned
 * round after each ply and always shows the game as whoever moves next sees it.
 */
function playGame(levels: readonly [Level, Level], share: number, seed: number): 0 | 1 | null {
  let board = turned(startBoard());
  let recent: (Move & { p: string })[] = [];
  const seen = new Map<string, number>();
  let lot = seed;
  for (let ply = 0; ply < LONGEST; ply++) {
    const side = ply % 2 ? 1 : 0;
    lot = (lot * 48_271) % 2_147_483_647;
    const move =
      ply < DRAWN ? drawn(board, lot) : thought(board, levels[side], share, recent, seen);
    if (!move) return side;
    const [from, to] = [cellOf(move.from), cellOf(move.to)];
    const p = board[from] ?? '';
    board[to] = p;
    board[from] = '';
    recent = [...recent.slice(-5), { ...move, p }].map(({ from, to, p }) => ({
      from: across(from),
      to: across(to),
      p: otherCase(p),
    }));
    board = turned(board);
    const key = keyOf(board);
    const times = (seen.get(key) ?? 0) + 1;
    if (times >= 3) return null;
    seen.set(key, times);
  }
  return null;
}

function drawn(board: readonly string[], lot: number): Move | null {
  const moves = legalMoves(new Position(board, BLACK), BLACK);
  const move = moves[lot % moves.length];
  return move === undefined ? null : plainMove(move);
}

function thought(
  board: readonly string[],
  level: Level,
  share: number,
  recent: readonly (Move & { p: string })[],
  seen: ReadonlyMap<string, number>,
): Move | null {
  const { ms, nodes } = LEVELS[level];
  const asOpponentSaw = [...seen].map(([key, times]) => [`${keyOf(turned([...key]))}|r`, times]);
  return choose({
    board: keyOf(board),
    level,
    recent,
    seen: Object.fromEntries(asOpponentSaw),
    ms: ms * share,
    nodes: nodes * share,
  }).move;
}

const cellOf = ({ x, y }: Place) => y * 9 + x;
const across = ({ x, y }: Place): Place => ({ x: 8 - x, y: 9 - y });
const otherCase = (piece: string) => (piece < 'a' ? piece.toLowerCase() : piece.toUpperCase());
const turned = (board: readonly string[]): string[] => board.toReversed().map(otherCase);
const keyOf = (board: readonly string[]) => board.map((piece) => piece || '.').join('');
