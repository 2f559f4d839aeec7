/** The member is `r`, red, below, and moves first; she is `b`, cyan, above. */
export type Side = 'r' | 'b';

/** How strong an animal is. */
export const RANK = { R: 1, C: 2, D: 3, W: 4, P: 5, T: 6, L: 7, E: 8 } as const;

export type Animal = keyof typeof RANK;

/** What an animal is worth to whoever plans a move. */
export const VAL: Readonly<Record<Animal, number>> = {
  R: 30,
  C: 36,
  D: 45,
  W: 60,
  P: 78,
  T: 98,
  L: 112,
  E: 132,
};

export const NAME: Readonly<Record<Animal, string>> = {
  R: '鼠',
  C: '猫',
  D: '狗',
  W: '狼',
  P: '豹',
  T: '虎',
  L: '狮',
  E: '象',
};

/** The signs that the games' own font draws as heads. */
export const ANIMAL: Readonly<Record<Animal, string>> = {
  R: '🐭',
  C: '🐱',
  D: '🐶',
  W: '🐺',
  P: '🐆',
  T: '🐯',
  L: '🦁',
  E: '🐘',
};

/** Each side has one piece of each animal. */
export type Piece = `${Side}${Animal}`;

export const sideOf = (piece: Piece): Side => piece[0] as Side;
export const animalOf = (piece: Piece): Animal => piece[1] as Animal;

/** From leopard to elephant: the pieces that win games. */
export const isBig = (piece: Piece): boolean => VAL[animalOf(piece)] >= VAL.P;

export const other = (side: Side): Side => (side === 'r' ? 'b' : 'r');
