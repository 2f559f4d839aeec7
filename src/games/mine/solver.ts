import { BOOM, type Field, FLAG, HIDDEN, OPEN } from './field';

/** What her board shows. Where the mines lie is not among it: she has to find out. */
export type View = Pick<Field, 'state' | 'num' | 'adj' | 'mines'>;

export interface Deduction {
  safe: number[];
  mine: number[];
}

/** So many of these undecided cells are mines. */
interface Constraint {
  cells: readonly number[];
  rem: number;
}

const PASSES = 5;

/** What follows from the open numbers, cells in ascending order. In full, numbers are also compared with one another. */
export function aiDeduce(view: View, inFull: boolean): Deduction {
  const safe = new Set<number>();
  const mine = new Set<number>();
  for (let pass = 0; pass < (inFull ? PASSES : 1); pass++) {
    const before = safe.size + mine.size;
    const constraints = readNumbers(view, safe, mine);
    if (inFull) compare(constraints, safe, mine);
    if (safe.size + mine.size === before) break;
  }
  const ascending = (cells: Set<number>) => [...cells].sort((a, b) => a - b);
  return { safe: ascending(safe), mine: ascending(mine) };
}

/** Takes each number by itself. What it leaves open is returned. */
function readNumbers(view: View, safe: Set<number>, mine: Set<number>): Constraint[] {
  const constraints: Constraint[] = [];
  for (const [cell, state] of view.state.entries()) {
    const number = view.num[cell] ?? 0;
    if (state !== OPEN || number === 0) continue;
    const { undecided, known } = candidateAdj(view, cell, safe, mine);
    const rem = number - known;
    if (rem <= 0) for (const one of undecided) safe.add(one);
    else if (rem === undecided.length) for (const one of undecided) mine.add(one);
    else if (undecided.length) constraints.push({ cells: undecided, rem });
  }
  return constraints;
}

/** Of the cells around a number: those that may be either, and how many are mines for certain. */
function candidateAdj(
  { state, adj }: View,
  cell: number,
  safe: ReadonlySet<number>,
  mine: ReadonlySet<number>,
): { undecided: number[]; known: number } {
  const undecided: number[] = [];
  let known = 0;
  for (const beside of adj[cell] ?? []) {
    if (state[beside] === FLAG || state[beside] === BOOM || mine.has(beside)) known++;
    else if (state[beside] === HIDDEN && !safe.has(beside)) undecided.push(beside);
  }
  return { undecided, known };
}

/** Where one number sees all that another sees, and more, the difference tells about the rest. */
function compare(constraints: readonly Constraint[], safe: Set<number>, mine: Set<number>): void {
  const seeing = new Map<number, Constraint[]>();
  for (const constraint of constraints) {
    for (const cell of constraint.cells) {
      seeing.set(cell, [...(seeing.get(cell) ?? []), constraint]);
    }
  }
  for (const part of constraints) {
    for (const whole of seeing.get(part.cells[0] ?? -1) ?? []) {
      if (whole.cells.length <= part.cells.length) continue;
      if (!part.cells.every((cell) => whole.cells.includes(cell))) continue;
      const rest = whole.cells.filter((cell) => !part.cells.includes(cell));
      const rem = whole.rem - part.rem;
      if (rem <= 0) for (const cell of rest) safe.add(cell);
      else if (rem === rest.length) for (const cell of rest) mine.add(cell);
    }
  }
}

/** How likely a hidden cell is a mine, 0 to 1, as a player would guess it. */
function cellRisk(view: View, cell: number, hidden: number, minesLeft: number): number {
  let risk = -1;
  const none = new Set<number>();
  for (const beside of view.adj[cell] ?? []) {
    if (view.state[beside] !== OPEN) continue;
    const { undecided, known } = candidateAdj(view, beside, none, none);
    risk = Math.max(risk, ((view.num[beside] ?? 0) - known) / undecided.length);
  }
  return Math.min(1, risk < 0 ? minesLeft / hidden : Math.max(0, risk));
}

export interface SingerMove {
  cell: number;
  /** Flagged instead of opened. */
  flag: boolean;
}

/** One cell: a mine that she is sure of, else a safe one, else a guess. Null when none is hidden. */
export function aiPick(
  view: View,
  inFull: boolean,
  err: number,
  random: () => number,
): SingerMove | null {
  const { safe, mine } = aiDeduce(view, inFull);
  const isWide = random() >= err;
  const [surest] = mine;
  if (isWide && surest !== undefined) return { cell: surest, flag: true };
  const open = safe[Math.floor(random() * safe.length)];
  if (isWide && open !== undefined) return { cell: open, flag: false };
  const cell = guess(view, random);
  return cell === null ? null : { cell, flag: false };
}

function guess(view: View, random: () => number): number | null {
  const cells = [...view.state.keys()];
  const hidden = cells.filter((cell) => view.state[cell] === HIDDEN);
  const flags = cells.filter((cell) => view.state[cell] === FLAG).length;
  const minesLeft = Math.max(0, view.mines - flags);
  let best: number | null = null;
  let least = 2;
  for (const cell of hidden) {
    const risk = cellRisk(view, cell, hidden.length, minesLeft);
    const isAsGood = risk - least <= 0.001;
    if (risk < least || (isAsGood && random() < 0.5)) [best, least] = [cell, risk];
  }
  return best;
}
