import { inCheck } from './attacks';
import { generate, generateFrom } from './moves';
import { BLACK } from './pieces';
import type { Position } from './position';

const list = new Uint16Array(256);

/** All moves of a side after which its own king is not attacked, in the order of the board. */
export function legalMoves(position: Position, side: number): number[] {
  return keepLegal(position, side, generate(position, side, true, list, 0));
}

export function legalMovesFrom(position: Position, square: number): number[] {
  const side = position.cells[square]! & BLACK;
  return keepLegal(position, side, generateFrom(position, square, true, list, 0));
}

/** The moves by the rules of the pieces alone. */
export function movesFrom(position: Position, square: number): number[] {
  return [...list.subarray(0, generateFrom(position, square, true, list, 0))];
}

export function hasLegalMove(position: Position, side: number): boolean {
  const end = generate(position, side, true, list, 0);
  for (let i = 0; i < end; i++) if (isLegal(position, side, list[i]!)) return true;
  return false;
}

function keepLegal(position: Position, side: number, end: number): number[] {
  return [...list.subarray(0, end)].filter((move) => isLegal(position, side, move));
}

function isLegal(position: Position, side: number, move: number): boolean {
  const taken = position.make(move);
  const legal = !inCheck(position, side);
  position.unmake(move, taken);
  return legal;
}
