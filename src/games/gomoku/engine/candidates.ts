import { type Board, CENTRE, emptyAt, type Point, type Stone } from './board';

/**
 * The free points within two cells of a stone, in the order in which they are found. All later sorting
 * keeps this order among equals, which settles her move.
 */
export function candidateMoves(board: Board, moves: readonly Stone[]): Point[] {
  if (!moves.length) return [CENTRE];
  const found = new Map<string, Point>();
  for (const stone of moves) {
    for (let y = stone.y - 2; y <= stone.y + 2; y++) {
      for (let x = stone.x - 2; x <= stone.x + 2; x++) {
        const key = `${x},${y}`;
        if (!found.has(key) && emptyAt(board, x, y)) found.set(key, { x, y });
      }
    }
  }
  return [...found.values()];
}

/** Any sensible point, for a turn on which she could not think. */
export function gomokuFallback(board: Board, moves: readonly Stone[]): Point {
  const points = candidateMoves(board, moves);
  const drawn = points[Math.floor(Math.random() * points.length)];
  if (drawn) return drawn;
  const free = board.indexOf(0);
  return free < 0 ? CENTRE : { x: free % 15, y: Math.floor(free / 15) };
}
