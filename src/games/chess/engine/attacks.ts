import { ADVISOR, BLACK, CANNON, CHARIOT, HORSE, KING, PAWN } from './pieces';
import type { Position } from './position';
import { DOWN, LEFT, RIGHT, UP } from './squares';

/** Whether this side's king is attacked, by the bare sight of the other king too. A missing king is. */
export function inCheck(position: Position, side: number): boolean {
  const king = position.kings[side]!;
  if (!king) return true;
  const cells = position.cells;
  const enemy = side ^ BLACK;
  return (
    attackedFrom(cells, king, RIGHT, enemy) ||
    attackedFrom(cells, king, LEFT, enemy) ||
    attackedFrom(cells, king, DOWN, enemy) ||
    attackedFrom(cells, king, UP, enemy) ||
    attackedAcross(cells, king, DOWN, RIGHT, enemy) ||
    attackedAcross(cells, king, DOWN, LEFT, enemy) ||
    attackedAcross(cells, king, UP, RIGHT, enemy) ||
    attackedAcross(cells, king, UP, LEFT, enemy) ||
    cells[king + (side === BLACK ? DOWN : UP)] === PAWN + enemy ||
    cells[king + RIGHT] === PAWN + enemy ||
    cells[king + LEFT] === PAWN + enemy
  );
}

/** Along a line: a chariot or king in sight, a cannon behind one piece. */
function attackedFrom(cells: Uint8Array, king: number, step: number, enemy: number): boolean {
  let square = king + step;
  while (cells[square] === 0) square += step;
  const first = cells[square]!;
  if (first === CHARIOT + enemy || first === KING + enemy) return true;
  if (first > 15) return false;
  square += step;
  while (cells[square] === 0) square += step;
  return cells[square] === CANNON + enemy;
}

/** Around a corner: the cell at the corner is the leg of both horses that stand behind it. */
function attackedAcross(
  cells: Uint8Array,
  king: number,
  down: number,
  right: number,
  enemy: number,
): boolean {
  const corner = cells[king + down + right]!;
  if (corner !== 0) return corner === ADVISOR + enemy;
  const horse = HORSE + enemy;
  return (
    cells[king + down + down + right] === horse || cells[king + down + right + right] === horse
  );
}
