/** What a cell shows. Records store these digits. */
export const HIDDEN = 0;
export const OPEN = 1;
export const FLAG = 2;
export const BOOM = 3;

/** The mine itself, where other cells have the number of mines around them. */
const MINE = 9;

/** One side's board. Cells count row by row from the upper left. */
export interface Field {
  w: number;
  mines: number;
  /** The cells around each cell. */
  adj: readonly (readonly number[])[];
  /** 1 where a mine lies. */
  mineMap: number[];
  /** How many mines lie around each cell. */
  num: number[];
  state: number[];
  /** The cell acted on last, -1 for none. Taking a flag away is no such act. */
  last: number;
  /** When this side stepped on a mine last, and until when it has to wait. */
  boomAt: number;
  freezeUntil: number;
}

const FREEZES = [3000, 5000, 8000];

/** A board on which no mines lie yet. */
export function newField(w: number, mines: number): Field {
  const empty = () => Array<number>(w * w).fill(0);
  return {
    w,
    mines,
    adj: empty().map((_, cell) => around(cell, w)),
    mineMap: empty(),
    num: empty(),
    state: empty(),
    last: -1,
    boomAt: 0,
    freezeUntil: 0,
  };
}

function around(cell: number, w: number): number[] {
  const [x, y] = [cell % w, Math.floor(cell / w)];
  const cells: number[] = [];
  for (let ny = Math.max(0, y - 1); ny <= Math.min(w - 1, y + 1); ny++) {
    for (let nx = Math.max(0, x - 1); nx <= Math.min(w - 1, x + 1); nx++) {
      if (nx !== x || ny !== y) cells.push(ny * w + nx);
    }
  }
  return cells;
}

/** Lays the mines, none of them on the first cell or beside it. */
export function initOneMap(field: Field, first: number, random: () => number): void {
  const safe = new Set([first, ...(field.adj[first] ?? [])]);
  const pool = [...field.state.keys()].filter((cell) => !safe.has(cell));
  field.mineMap.fill(0);
  for (let k = 0; k < field.mines && k < pool.length; k++) {
    const j = k + Math.floor(random() * (pool.length - k));
    const cell = pool[j] as number;
    pool[j] = pool[k] as number;
    field.mineMap[cell] = 1;
  }
  field.num = countMines(field.mineMap, field.adj);
}

export function countMines(mineMap: readonly number[], adj: Field['adj']): number[] {
  return mineMap.map((mine, cell) =>
    mine ? MINE : (adj[cell] ?? []).reduce((sum, beside) => sum + (mineMap[beside] ?? 0), 0),
  );
}

/** Opens a cell, and with an empty one all around it. A mine only costs time, each one more. */
export function reveal(field: Field, cell: number, now: number): 'open' | 'boom' | null {
  const { state, mineMap, num, adj } = field;
  if (state[cell] !== HIDDEN) return null;
  field.last = cell;
  if (mineMap[cell]) {
    state[cell] = BOOM;
    field.boomAt = now;
    field.freezeUntil = now + (FREEZES[count(field, BOOM) - 1] ?? 8000);
    return 'boom';
  }
  const reached = [cell];
  for (let next = reached.pop(); next !== undefined; next = reached.pop()) {
    if (state[next] !== HIDDEN) continue;
    state[next] = OPEN;
    if (num[next] === 0) reached.push(...(adj[next] ?? []));
  }
  return 'open';
}

/** Sets a flag or takes it away. */
export function flag(field: Field, cell: number): 'on' | 'off' | null {
  if (field.state[cell] === FLAG) {
    field.state[cell] = HIDDEN;
    return 'off';
  }
  if (field.state[cell] !== HIDDEN) return null;
  field.state[cell] = FLAG;
  field.last = cell;
  return 'on';
}

/** How many cells show this. */
export function count(field: Field, shown: number): number {
  let sum = 0;
  for (const state of field.state) if (state === shown) sum++;
  return sum;
}

export const safeTotal = (field: Field): number => field.state.length - field.mines;

/** The part of the safe cells that are open, 0 to 1. */
export const progress = (field: Field): number => count(field, OPEN) / safeTotal(field);

export const allFlagsMines = (field: Field): boolean =>
  count(field, FLAG) === field.mines &&
  field.state.every((state, cell) => state !== FLAG || field.mineMap[cell] === 1);

export const safeDone = (field: Field): boolean => count(field, OPEN) === safeTotal(field);

/** Whole seconds until that time, 0 once it has passed. */
export const freezeLeft = (until: number, now: number): number =>
  Math.max(0, Math.ceil((until - now) / 1000));
