import { nameBadge, takeBackBadge } from '../shared/board/badges';
import { type Canvas, disc, type Ink, line, still } from '../shared/board/canvas';
import { wood } from '../shared/board/wood';
import { CENTRE, type Point, SIZE, type Stone, same } from './engine/board';

/** Between the outer lines and the edge of the board. */
const PAD = 14;
const STARS: readonly Point[] = [
  { x: 3, y: 3 },
  { x: 11, y: 3 },
  { x: 3, y: 11 },
  { x: 11, y: 11 },
  CENTRE,
];

export interface Sizes {
  /** Between two lines. */
  cell: number;
  side: number;
}

/** The board fits a window of this width. */
export function sizesFor(windowWidth: number): Sizes {
  const room = Math.min(340, Math.max(280, (windowWidth || 360) - 48));
  const cell = Math.floor((room - 2 * PAD) / (SIZE - 1));
  return { cell, side: cell * (SIZE - 1) + 2 * PAD };
}

/** The crossing nearest to a place on the board; beside the outer lines it is one of theirs. */
export function crossingAt(left: number, top: number, { cell }: Sizes): Point {
  const nearest = (at: number) => Math.min(SIZE - 1, Math.max(0, Math.round((at - PAD) / cell)));
  return { x: nearest(left), y: nearest(top) };
}

/** What lies on a board, and what is marked there. */
export interface Scene {
  stones: readonly Stone[];
  winLine: readonly Point[];
  last: Point | null;
  /** Her last stone, once a game is over. */
  hers?: Point | null;
  /** The stones that are about to be taken back. */
  undoMarks?: readonly Stone[];
}

export function paintBoard(ctx: Canvas, sizes: Sizes, ink: Ink, scene: Scene): void {
  const { cell, side } = sizes;
  const at = (n: number) => PAD + n * cell;
  /** Beside a point, on its side towards the middle column. */
  const beside = ({ x }: Point, far: number) => at(x) + (x < CENTRE.x ? far : -far) * cell;
  const ground = still('gomoku', side, side, ink, (to) => paintGround(to, sizes, ink));
  ctx.drawImage(ground, 0, 0, side, side);
  ctx.lineCap = 'round';

  paintFive(ctx, sizes, ink, scene.winLine);
  for (const { x, y, v } of scene.stones) paintStone(ctx, v, at(x), at(y), cell, ink);

  const ring = ({ x, y }: Point, radius: number, colour: string, width: number, dash: number[]) => {
    ctx.strokeStyle = colour;
    ctx.lineWidth = width;
    ctx.setLineDash(dash);
    disc(ctx, at(x), at(y), radius * cell);
    ctx.stroke();
    ctx.setLineDash([]);
  };
  // Of two rings around one stone neither could be told.
  const hasOther = [scene.hers, ...(scene.undoMarks ?? [])].some((mark) => same(mark, scene.last));
  if (scene.last && !hasOther) ring(scene.last, 0.5, ink('last'), 2, []);
  if (scene.hers) {
    ring(scene.hers, 0.55, ink('her'), 2, [4, 3]);
    const above = at(scene.hers.y) - 0.34 * cell;
    nameBadge(ctx, '芷', beside(scene.hers, 0.34), above, cell, ink('her'), ink);
  }
  for (const mark of scene.undoMarks ?? []) {
    const colour = ink(mark.v === 1 ? 'you' : 'her');
    ring(mark, 0.48, colour, 1.8, [3, 3]);
    takeBackBadge(ctx, beside(mark, 0.38), at(mark.y) - 0.38 * cell, cell, colour, ink);
  }
}

function paintGround(ctx: Canvas, { cell, side }: Sizes, ink: Ink): void {
  const at = (n: number) => PAD + n * cell;
  const end = at(SIZE - 1);
  wood(ctx, side, side, ink);
  ctx.lineCap = 'round';
  ctx.strokeStyle = ink('line');
  ctx.lineWidth = 1;
  for (let i = 0; i < SIZE; i++) {
    line(ctx, [PAD, at(i)], [end, at(i)]);
    line(ctx, [at(i), PAD], [at(i), end]);
  }
  ctx.fillStyle = ink('line');
  for (const { x, y } of STARS) {
    disc(ctx, at(x), at(y), 2.2);
    ctx.fill();
  }
}

/** Under the stones, and a little longer than their line. */
function paintFive(ctx: Canvas, { cell }: Sizes, ink: Ink, five: readonly Point[]): void {
  const [a, b] = [five[0], five.at(-1)];
  if (!a || !b || five.length < 2) return;
  const [dx, dy] = [Math.sign(b.x - a.x) * 0.3, Math.sign(b.y - a.y) * 0.3];
  const at = (n: number) => PAD + n * cell;
  ctx.strokeStyle = ink('five');
  ctx.lineWidth = Math.max(3, 0.14 * cell);
  line(ctx, [at(a.x - dx), at(a.y - dy)], [at(b.x + dx), at(b.y + dy)]);
}

function paintStone(ctx: Canvas, v: 1 | 2, x: number, y: number, cell: number, ink: Ink): void {
  const box = 2 * Math.ceil(cell * 0.6);
  const stone = still(`stone${v}`, box, box, ink, (to) => shapeStone(to, v, box / 2, cell, ink));
  ctx.drawImage(stone, x - box / 2, y - box / 2, box, box);
}

/** Its light comes from the upper left, like the board's. */
function shapeStone(ctx: Canvas, v: 1 | 2, middle: number, cell: number, ink: Ink): void {
  const r = 0.42 * cell;
  const name = v === 1 ? 'stone-black' : 'stone-white';
  ctx.translate(middle, middle);
  ctx.fillStyle = ink('shade');
  disc(ctx, 0.04 * cell, 0.1 * cell, r);
  ctx.fill();
  const lit = ctx.createRadialGradient(-0.35 * r, -0.4 * r, 0.2 * r, 0, 0, r);
  lit.addColorStop(0, ink(name));
  lit.addColorStop(1, ink(`${name}-2`));
  ctx.fillStyle = lit;
  disc(ctx, 0, 0, r);
  ctx.fill();
  ctx.strokeStyle = ink('shade');
  ctx.lineWidth = 0.8;
  ctx.stroke();
}
