import { type Board, emptyAt, findWins, other, type Point, type Side, withStone } from './board';
import { shapeInfo, threatensFive, winningPoints } from './shapes';

const MOST_CALLS = 1800;
const TIME = 450;
const DEPTH = 8;
const MOST_FOURS = 10;

/**
 * The first of a row of fours, each of which has to be answered, that ends in two winning points at
 * once; null when there is none or when the search ran out of calls or time.
 */
export function findFours(
  board: Board,
  candidates: readonly Point[],
  attacker: Side,
  now: () => number,
): Point | null {
  let calls = 0;
  const deadline = now() + TIME;
  return vcfSearch(DEPTH);

  function vcfSearch(depth: number): Point | null {
    calls += 1;
    if (calls > MOST_CALLS || now() > deadline) return null;
    const five = findWins(board, attacker)[0];
    if (five || depth <= 0) return five ?? null;
    return fours().find((point) => wins(point, depth)) ?? null;
  }

  /** The points that threaten five, the strongest first. Nothing stands: a five would have been played. */
  function fours(): Point[] {
    return candidates
      .filter((point) => emptyAt(board, point.x, point.y) && threatensFive(board, point, attacker))
      .map((point) => ({ point, shape: shapeInfo(board, point.x, point.y, attacker, []) }))
      .sort((a, b) => b.shape.score - a.shape.score)
      .slice(0, MOST_FOURS)
      .map(({ point }) => point);
  }

  function wins(point: Point, depth: number): boolean {
    const [answer, second] = winningPoints(board, point.x, point.y, attacker, []);
    if (second) return true;
    if (!answer) return false;
    return withStone(board, point, attacker, () => {
      if (findWins(board, other(attacker)).length) return false;
      return withStone(board, answer, other(attacker), () => vcfSearch(depth - 1) !== null);
    });
  }
}
