import {
  type Board,
  cell,
  DIRS,
  emptyAt,
  findWins,
  inside,
  type Point,
  type Side,
  winAt,
} from './board';

/** What a stone of one side would be worth at a point. It only puts points in order. */
export interface Shape {
  score: number;
  /** The stone itself completes five. */
  win: boolean;
  /** At how many points the side could then complete five. */
  wins: number;
  openThrees: number;
}

const TAKEN: Shape = { score: -1e9, win: false, wins: 0, openThrees: 0 };

/** A line through a stone, nine cells long: 1 is the side's own, 0 free, 2 closed. The first row counts. */
const PATTERNS: readonly { of: readonly string[]; score: number; openThree?: true }[] = [
  { of: ['11111'], score: 1e9 },
  { of: ['011110'], score: 4.2e7 },
  { of: ['211110', '011112'], score: 3.2e6 },
  { of: ['01110', '011010', '010110'], score: 2.2e5, openThree: true },
  { of: ['00110', '01100'], score: 1400 },
];
const REACH = 4;

interface Line {
  score: number;
  openThree: boolean;
  /** Steps from the stone to the cells that complete five with it. */
  fives: readonly number[];
}

/** Only 6,561 lines are possible: each is looked at once. */
const known: Line[] = [];

function lineAt(board: Board, x: number, y: number, dx: number, dy: number, v: Side): Line {
  let code = 0;
  for (let k = -REACH; k <= REACH; k++) {
    code = code * 3 + (k === 0 ? 1 : signAt(board, x + k * dx, y + k * dy, v));
  }
  const line = known[code] ?? readLine(code.toString(3).padStart(2 * REACH + 1, '0'));
  known[code] = line;
  return line;
}

function signAt(board: Board, x: number, y: number, v: Side): 0 | 1 | 2 {
  if (!inside(x, y)) return 2;
  const stone = board[cell(x, y)];
  if (!stone) return 0;
  return stone === v ? 1 : 2;
}

function readLine(signs: string): Line {
  const pattern = PATTERNS.find(({ of }) => of.some((one) => signs.includes(one)));
  const fives: number[] = [];
  for (let k = -REACH; k <= REACH; k++) {
    const at = k + REACH;
    if (signs[at] !== '0') continue;
    const filled = `${signs.slice(0, at)}1${signs.slice(at + 1)}`;
    // It has to reach from the stone to the new one: a five beside them was there before.
    const run = /1*$/.exec(filled.slice(0, at))?.[0].length ?? 0;
    const from = at - run;
    const length = /^1*/.exec(filled.slice(from))?.[0].length ?? 0;
    if (length >= 5 && from <= REACH && REACH < from + length) fives.push(k);
  }
  return { score: pattern?.score ?? 0, openThree: Boolean(pattern?.openThree), fives };
}

/**
 * Where `v` could complete five within five rows and columns, once it has a stone at the point.
 * `standing` are the points where it could do so already.
 */
export function winningPoints(
  board: Board,
  x: number,
  y: number,
  v: Side,
  standing: readonly Point[] = findWins(board, v),
): Point[] {
  const points = DIRS.flatMap(([dx, dy]) =>
    lineAt(board, x, y, dx, dy, v).fives.map((k) => ({ x: x + k * dx, y: y + k * dy })),
  );
  const near = (n: number, to: number) => Math.abs(n - to) <= 5;
  for (const point of standing) {
    const counts = near(point.x, x) && near(point.y, y) && !(point.x === x && point.y === y);
    if (counts && !points.some((one) => one.x === point.x && one.y === point.y)) points.push(point);
  }
  return points;
}

/** Whether a stone of `v` at the point leaves the other side a five to answer. */
export function threatensFive(board: Board, { x, y }: Point, v: Side): boolean {
  return DIRS.some(([dx, dy]) => lineAt(board, x, y, dx, dy, v).fives.length > 0);
}

export function shapeInfo(
  board: Board,
  x: number,
  y: number,
  v: Side,
  standing?: readonly Point[],
): Shape {
  if (!emptyAt(board, x, y)) return TAKEN;
  const win = winAt(board, x, y, v);
  const wins = win ? 4 : winningPoints(board, x, y, v, standing).length;
  let score = win ? 1e9 : 0;
  let openThrees = 0;
  for (const [dx, dy] of DIRS) {
    const line = lineAt(board, x, y, dx, dy, v);
    score += line.score;
    if (line.openThree) openThrees += 1;
  }
  if (wins >= 2) score += 5.5e7;
  else if (wins === 1 && openThrees) score += 2.2e7;
  else if (openThrees >= 2) score += 1.5e7;
  else if (wins === 1) score += 2.4e6;
  return { score, win, wins, openThrees };
}

/** Two threats at once: one stone cannot answer both. */
export function isFork({ wins, openThrees }: Shape): boolean {
  return wins >= 2 || (wins >= 1 && openThrees >= 1) || openThrees >= 2;
}
