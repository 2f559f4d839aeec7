/** A piece is its kind; the black ones have `BLACK` added. The rim counts as a piece of neither side. */
export const EMPTY = 0;
export const KING = 1;
export const ADVISOR = 2;
export const ELEPHANT = 3;
export const HORSE = 4;
export const CHARIOT = 5;
export const CANNON = 6;
export const PAWN = 7;
export const RED = 0;
export const BLACK = 8;
export const RIM = 16;
export const PIECES = 16;

export const kindOf = (piece: number) => piece & 7;

/** Letters by piece: upper case is red. */
const LETTERS = '.KABNRCP.kabnrcp';

export const pieceOf = (letter: string) => (letter ? Math.max(EMPTY, LETTERS.indexOf(letter)) : 0);
export const letterOf = (piece: number) => (piece ? LETTERS.charAt(piece) : '');

/** What a piece is worth, by the letter of its kind. */
export const VALUE: Readonly<Record<string, number>> = {
  r: 900,
  n: 450,
  c: 450,
  b: 200,
  a: 200,
  p: 100,
  k: 100_000,
};

/** The same by piece. */
export const WORTH = Int32Array.from(LETTERS, (letter) => VALUE[letter.toLowerCase()] ?? 0);
