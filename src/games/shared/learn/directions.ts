/** The four lines of a board as habits name them: along a row, down a column, and the two slopes. */
export const DIRECTIONS = {
  h: [1, 0],
  v: [0, 1],
  d1: [1, 1],
  d2: [1, -1],
} as const;
