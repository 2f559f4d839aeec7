/** What the records of finished games need of the board: they are read before the engine is there. */
export const SIZE = 15;

export interface Point {
  x: number;
  y: number;
}

export function inside(x: number, y: number): boolean {
  return x >= 0 && y >= 0 && x < SIZE && y < SIZE;
}
