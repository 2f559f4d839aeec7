import { inCheck as isAttacked } from './engine/attacks';
import { hasLegalMove, legalMoves, legalMovesFrom, movesFrom } from './engine/legal';
import { BLACK, RED } from './engine/pieces';
import { Position } from './engine/position';
import { type Move, type Place, placeOf, plainMove, squareAt } from './engine/squares';
import { game, type Side } from './game';

/** The rules on the board of the running game. Every question is put to the engine's own board. */
const PIECE_NAME: Readonly<Record<string, string>> = {
  K: '帅',
  A: '仕',
  B: '相',
  N: '马',
  R: '车',
  C: '炮',
  P: '兵',
  k: '将',
  a: '士',
  b: '象',
  n: '马',
  r: '车',
  c: '炮',
  p: '卒',
};
export const pieceName = (piece: string): string => PIECE_NAME[piece] ?? piece;

export const isRed = (piece: string): boolean => piece !== '' && piece === piece.toUpperCase();
export const isBlack = (piece: string): boolean => piece !== '' && piece === piece.toLowerCase();
export const sideOf = (piece: string): Side => (isRed(piece) ? 'r' : 'b');
export const enemy = (side: Side): Side => (side === 'r' ? 'b' : 'r');
export const samePlace = (a: Place, b: Place): boolean => a.x === b.x && a.y === b.y;
export const sameMove = (a: Move, b: Move): boolean =>
  samePlace(a.from, b.from) && samePlace(a.to, b.to);

export const inB = (x: number, y: number): boolean => x >= 0 && x < 9 && y >= 0 && y < 10;
export const at = (x: number, y: number): string =>
  inB(x, y) ? (game.board[y * 9 + x] ?? '') : '';

/** Plays the move whatever the rules say; returns what stood on its target. */
export function applyRaw({ from, to }: Move, board: string[] = game.board): string {
  const taken = board[to.y * 9 + to.x] ?? '';
  board[to.y * 9 + to.x] = board[from.y * 9 + from.x] ?? '';
  board[from.y * 9 + from.x] = '';
  return taken;
}

export function undoRaw({ from, to }: Move, taken = ''): void {
  applyRaw({ from: to, to: from });
  game.board[to.y * 9 + to.x] = taken;
}

const colour = (side: Side) => (side === 'r' ? RED : BLACK);
export const position = (side: Side = 'r'): Position => new Position(game.board, colour(side));

const targets = (moves: readonly number[]): Place[] => moves.map((move) => placeOf(move & 255));

/** Where the piece may go by its own way of moving, even if that gave its king away. */
export const pseudo = (x: number, y: number): Place[] =>
  at(x, y) ? targets(movesFrom(position(), squareAt(x, y))) : [];

export const legalFor = (x: number, y: number): Place[] =>
  at(x, y) ? targets(legalMovesFrom(position(), squareAt(x, y))) : [];

export const allLegal = (side: Side): Move[] =>
  legalMoves(position(side), colour(side)).map(plainMove);

export const canMove = (side: Side): boolean => hasLegalMove(position(side), colour(side));
export const inCheck = (side: Side): boolean => isAttacked(position(), colour(side));
/** The side whose king the last move attacks. */
export function checkedSide(): Side | null {
  const last = game.moves.at(-1);
  return last?.chk ? enemy(sideOf(last.p)) : null;
}
export const hasBothKings = (): boolean => game.board.includes('K') && game.board.includes('k');

/** Her first reply that would mate the player at once, should this move be played. */
export function matingReply(move: Move): Move | null {
  const taken = applyRaw(move);
  const board = position('b');
  const reply = legalMoves(board, BLACK).find((one) => {
    const lost = board.make(one);
    const mate = isAttacked(board, RED) && !hasLegalMove(board, RED);
    board.unmake(one, lost);
    return mate;
  });
  undoRaw(move, taken);
  return reply === undefined ? null : plainMove(reply);
}

export const boardKey = (board: readonly string[] = game.board): string =>
  board.map((piece) => piece || '.').join('');
export const posKey = (): string => `${boardKey()}|${game.turn}`;
