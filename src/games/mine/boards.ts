import { byId } from '../../core/markup/dom';
import { type Canvas, type Ink, inkOf, sized } from '../shared/board/canvas';
import { BOOM, countMines, newField } from './field';
import type { MineRecord } from './history';
import { BLAST, boardSize, cellAt, drawBoard, type Size } from './paint';
import { drawMini, drawTruth, miniSize, truthCell } from './paint-small';
import { herWait, type Race } from './race';

interface Surface {
  ctx: Canvas;
  ink: Ink;
  size: Size;
  /** What was drawn last: boards are only drawn when something has changed. */
  drawn: string;
}

const surfaces = new WeakMap<HTMLCanvasElement, Surface>();

function surfaceOf(canvas: HTMLCanvasElement, measure: () => Size, n: number): Surface {
  const known = surfaces.get(canvas);
  if (known?.size.n === n) return known;
  const size = measure();
  const made = { ctx: sized(canvas, size.w), ink: inkOf(canvas), size, drawn: '' };
  surfaces.set(canvas, made);
  return made;
}

function mySurface(canvas: HTMLCanvasElement, { level }: Race): Surface {
  const host = () => byId('mineHost')?.clientWidth || window.innerWidth;
  return surfaceOf(canvas, () => boardSize(host(), window.innerHeight, level.w), level.w);
}

function drawIfNew(surface: Surface, looks: readonly unknown[], draw: () => void): void {
  const look = looks.join();
  if (look === surface.drawn) return;
  surface.drawn = look;
  draw();
}

let ring = 0;

/** Both boards of a game as they stand. */
export function drawRace(race: Race): void {
  const { p, a, level } = race;
  const now = Date.now();
  const mine = byId('mineBoard', HTMLCanvasElement);
  const hers = byId('mineAiBoard', HTMLCanvasElement);
  if (!mine || !hers) return;

  const surface = mySurface(mine, race);
  const age = p.state[p.last] === BOOM ? Math.min(BLAST, now - p.boomAt) : BLAST;
  drawIfNew(surface, [p.state.join(''), age], () =>
    drawBoard(surface.ctx, surface.size, surface.ink, p, age),
  );
  const small = surfaceOf(hers, () => miniSize(window.innerWidth, level.w), level.w);
  const frozen = herWait(race, now);
  drawIfNew(small, [a.state.join(''), a.last, frozen], () =>
    drawMini(small.ctx, small.size, small.ink, a, frozen),
  );
  // The ring around a mine runs on by itself.
  cancelAnimationFrame(ring);
  if (age < BLAST) ring = requestAnimationFrame(() => drawRace(race));
}

/** The cell under a finger; null beside the cells. */
export function cellUnder(canvas: HTMLCanvasElement, race: Race, event: MouseEvent): number | null {
  const { size } = mySurface(canvas, race);
  const { left, top, width } = canvas.getBoundingClientRect();
  const scale = width / size.w;
  return cellAt(size, (event.clientX - left) / scale, (event.clientY - top) / scale);
}

/** The two boards of a finished game, with all that lay under them. */
export function drawRecord({ w, ps, ms, as, ams }: MineRecord): void {
  const { adj } = newField(w, 0);
  for (const [id, states, mines] of [
    ['minePTruth', ps, ms],
    ['mineATruth', as, ams],
  ] as const) {
    const canvas = byId(id, HTMLCanvasElement);
    if (!canvas) continue;
    const digits = (text: string) => adj.map((_, cell) => Number(text[cell]) || 0);
    const mineMap = digits(mines);
    const cell = truthCell(window.innerWidth, w);
    const board = { w, state: digits(states), mineMap, num: countMines(mineMap, adj) };
    drawTruth(sized(canvas, cell * w), cell, inkOf(canvas), board);
  }
}
