import { inCheck } from './attacks';
import { generate } from './moves';
import { ADVISOR, BLACK, CHARIOT, ELEPHANT, HORSE, KING, PAWN, PIECES, RED, WORTH } from './pieces';
import { FILE, type Position } from './position';
import { BOARD, DOWN, fileOf, LEFT, RIGHT, rankOf, UP } from './squares';

const ENDGAME = 9;
const scratch = new Uint16Array(256);

/** The static worth of the position for a side. */
export function evaluate(position: Position, side: number): number {
  return evaluateKnowing(position, side, inCheck(position, RED), inCheck(position, BLACK));
}

/** The same for those who know already which king is attacked. */
export function evaluateKnowing(
  position: Position,
  side: number,
  redInCheck: boolean,
  blackInCheck: boolean,
): number {
  let score = position.score + guards(position, RED) - guards(position, BLACK);
  score += activity(position, RED) - activity(position, BLACK);
  if (redInCheck) score -= 34;
  if (blackInCheck) score += 34;
  if (position.others <= ENDGAME) score += endgame(position);
  return side === RED ? score + 6 : 6 - score;
}

/** Red's pieces less black's, kings included. */
export function material(position: Position): number {
  let sum = 0;
  for (let kind = KING; kind <= PAWN; kind++) {
    sum += (position.counts[kind]! - position.counts[kind + BLACK]!) * WORTH[kind]!;
  }
  return sum;
}

/** A king is as safe as his guards are many. */
function guards(position: Position, side: number): number {
  const advisors = position.counts[side + ADVISOR]!;
  const elephants = position.counts[side + ELEPHANT]!;
  if (!position.kings[side]) return 0;
  return 9 * Math.min(4, advisors + elephants) - (advisors ? 0 : 20) - (elephants ? 0 : 15);
}

/** What chariots, horses and cannons gain or lose by the pieces around them. */
function activity(position: Position, side: number): number {
  const cells = position.cells;
  const first = side === BLACK ? 3 : 0;
  const enemyKing = KING + (side ^ BLACK);
  let sum = 0;
  for (let word = 0; word < 3; word++) {
    let bits = position.active[first + word]!;
    while (bits) {
      const lowest = bits & -bits;
      bits ^= lowest;
      const square = BOARD[word * 30 + 31 - Math.clz32(lowest)]!;
      const kind = cells[square]! & 7;
      if (kind === CHARIOT) sum += openFile(position, square, side);
      else if (kind === HORSE) {
        sum -=
          10 *
          (occupied(cells, square + RIGHT) +
            occupied(cells, square + LEFT) +
            occupied(cells, square + DOWN) +
            occupied(cells, square + UP));
      } else {
        sum +=
          aim(cells, square, RIGHT, enemyKing) +
          aim(cells, square, LEFT, enemyKing) +
          aim(cells, square, DOWN, enemyKing) +
          aim(cells, square, UP, enemyKing);
      }
    }
  }
  return sum;
}

function openFile(position: Position, square: number, side: number): number {
  const file = FILE[square]!;
  if (position.pawns[side === RED ? file : file + 9]) return 0;
  return position.pawns[side === RED ? file + 9 : file] ? 8 : 16;
}

const occupied = (cells: Uint8Array, square: number) =>
  cells[square] !== 0 && cells[square]! < PIECES ? 1 : 0;

/** A cannon likes a screen before it, most of all one right before the king. */
function aim(cells: Uint8Array, from: number, way: number, enemyKing: number): number {
  let square = from + way;
  while (cells[square] === 0) square += way;
  if (cells[square]! >= PIECES) return 0;
  return cells[square + way] === enemyKing ? 24 : 6;
}

/** With few pieces left, from red's side: room, pawns, chariots, and the kings' distance. */
function endgame(position: Position): number {
  const { counts, kings } = position;
  const [redPawns, blackPawns] = [counts[PAWN]!, counts[PAWN + BLACK]!];
  const [redChariots, blackChariots] = [counts[CHARIOT]!, counts[CHARIOT + BLACK]!];
  let score =
    7 * (generate(position, RED, true, scratch, 0) - generate(position, BLACK, true, scratch, 0));
  score += 58 * (Number(redPawns > 0 && !blackPawns) - Number(blackPawns > 0 && !redPawns));
  score +=
    72 * (Number(redChariots > 0 && !blackChariots) - Number(blackChariots > 0 && !redChariots));
  if (blackChariots && !counts[ADVISOR]) score -= 46;
  if (redChariots && !counts[ADVISOR + BLACK]) score += 46;

  const [red, black] = [kings[RED]!, kings[BLACK]!];
  if (!red || !black) return score;
  const apart = Math.abs(fileOf(red) - fileOf(black)) + Math.abs(rankOf(red) - rankOf(black));
  const hunt = (king: number) => 70 + (3 - edgeDistance(king)) * 16 + (12 - apart) * 6;
  if (redChariots && !blackChariots) score += hunt(black);
  if (blackChariots && !redChariots) score -= hunt(red);
  if (!redChariots && !blackChariots) {
    score += Math.sign(redPawns - blackPawns) * (12 - apart) * 5;
  }
  return score;
}

function edgeDistance(square: number): number {
  const [x, y] = [fileOf(square), rankOf(square)];
  return Math.min(x, 8 - x, y, 9 - y);
}
