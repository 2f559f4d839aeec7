import type { Side, Stone } from './board';

/**
 * The stones of a drawing: x is the member's, o is hers, everything else is free. Its first sign lies
 * at the given column and row.
 */
export function drawn(board: string, column = 0, row = 0): Stone[] {
  const rows = board.trim().split(/\s*\n\s*/);
  return rows.flatMap((signs, y) =>
    [...signs.replaceAll(' ', '')].flatMap((sign, x): Stone[] => {
      const v = ({ x: 1, o: 2 } as Record<string, Side>)[sign];
      return v ? [{ x: column + x, y: row + y, v }] : [];
    }),
  );
}
