import { byId } from '../../core/dom';
import { type Canvas, type Ink, inkOf, sized } from '../shared/board/canvas';
import { BOOM, countMines, freezeLeft, newField } from './field';
import type { MineRecord } from './history';
import { BLAST, boardSize, cellAt, drawBoard, type Size } from './paint';
import { drawMini, drawTruth, miniSide, truthCell } from './paint-small';
import type { Race } from './race';

interface Surface {
  ctx: Canvas;
  ink: Ink;
  size: Size;
}

/** Each game has a canvas of its own, measured once. */
const surfaces = new WeakMap<HTMLCanvasElement, Surface>();

function surfaceOf(canvas: HTMLCanvasElement, { level }: Race): Surface {
  const known = surfaces.get(canvas);
  if (known) return known;
  const host = byId('mineHost')?.clientWidth || window.innerWidth;
  const size = boardSize(host, window.innerHeight, level.w);
  const made = { ctx: sized(canvas, size.w), ink: inkOf(canvas), size };
  surfaces.set(canvas, made);
  return made;
}

/** Both boards of a game as they stand. */
export function drawRace(race: Race): void {
  const now = Date.now();
  const mine = byId('mineBoard', HTMLCanvasElement);
  const hers = byId('mineAiBoard', HTMLCanvasElement);
  if (!mine || !hers) return;
  const { ctx, ink, size } = surfaceOf(mine, race);
  drawBoard(ctx, size, ink, race.p, now);
  const box = miniSide(window.innerWidth);
  drawMini(sized(hers, box), box, ink, race.a, freezeLeft(race.a.freezeUntil, now));
  // The ring around a mine runs on by itself.
  if (race.p.state[race.p.last] === BOOM && now - race.p.boomAt < BLAST) {
    requestAnimationFrame(() => drawRace(race));
  }
}

/** The cell under a finger; null beside the cells. */
export function cellUnder(canvas: HTMLCanvasElement, race: Race, event: MouseEvent): number | null {
  const { size } = surfaceOf(canvas, race);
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
