import { byId } from '../../core/markup/dom';
import { type Canvas, type Ink, inkOf, type Point, sized } from '../shared/board/canvas';
import type { Place } from './engine/squares';
import { game } from './game';
import { type Picture, paintBoard } from './paint/board';
import {
  captureEffect,
  type Effect,
  moveEffect,
  refusalEffect,
  rewindEffect,
  type Slide,
} from './paint/effects';
import { type Geometry, geometryFor } from './paint/geometry';
import { markSelected } from './paint/marks';
import { paintPiece } from './paint/pieces';
import { at, checkedSide, isBlack, isRed, samePlace } from './rules';

/** The canvas that shows the game, as large as the window was when its screen came up. */
let surface: { canvas: HTMLCanvasElement; ctx: Canvas; ink: Ink; geometry: Geometry } | null = null;
/** How far above the finger a carried piece floats, in cells. */
const LIFT = 0.45;
const running = new Map<Effect, { start: number; then?: (() => void) | undefined }>();
let nextFrame = 0;

/** The player's piece under the finger, and the point it is held over. */
let carried: { piece: Place; spot: Point; over: Place | null } | null = null;

/** Points the drawing at this canvas. */
export function fitBoard(canvas: HTMLCanvasElement): void {
  stopEffects();
  carried = null;
  const geometry = geometryFor(window.innerWidth || 360);
  const ctx = sized(canvas, geometry.width, geometry.height);
  surface = { canvas, ctx, ink: inkOf(canvas), geometry };
}

export const boardGeometry = (): Geometry | undefined => surface?.geometry;

/** Paints the whole board as the game stands now. */
export function draw(): void {
  if (!surface?.canvas.isConnected) return;
  const { ctx, ink, geometry } = surface;
  const now = performance.now();
  const shares = [...running].map(
    ([effect, { start }]) => [effect, Math.min(1, (now - start) / effect.length)] as const,
  );
  const hidden = shares.flatMap(([effect]) => effect.hides);
  if (carried) hidden.push(carried.piece);
  paintBoard(ctx, geometry, ink, picture(hidden), () => {
    for (const [effect, share] of shares) effect.paint(ctx, geometry, ink, Math.max(0, share));
    if (carried) paintCarried(ctx, geometry, ink, carried);
  });
}

/** Larger than the others, and a little above the finger that would hide it. */
function paintCarried(
  ctx: Canvas,
  geometry: Geometry,
  ink: Ink,
  { piece, spot, over }: NonNullable<typeof carried>,
): void {
  if (over && game.targets.some((target) => samePlace(target, over))) {
    markSelected(ctx, geometry, ink, over);
  }
  const [x, y] = spot;
  const letter = at(piece.x, piece.y);
  if (letter) paintPiece(ctx, letter, x, y - LIFT * geometry.cell, geometry.cell, ink, 1, 1.3);
}

export function carry(piece: Place, spot: Point, over: Place | null): void {
  carried = { piece, spot, over };
  nextFrame ||= requestAnimationFrame(step);
}

export function putDown(): void {
  carried = null;
  draw();
}

function picture(hidden: readonly Place[]): Picture {
  const { moves } = game;
  const side = checkedSide();
  const final = (isTheirs: (piece: string) => boolean) =>
    game.over ? moves.findLast(({ p }) => isTheirs(p)) : undefined;
  return {
    board: game.board,
    selected: game.selected,
    targets: game.targets,
    last: moves.at(-1),
    finalHers: final(isBlack),
    finalMine: final(isRed),
    checked: side && findKing(side === 'r' ? 'K' : 'k'),
    undo: game.undoMarks,
    hidden,
  };
}

function findKing(letter: 'K' | 'k'): Place {
  const cell = game.board.indexOf(letter);
  return { x: cell % 9, y: Math.floor(cell / 9) };
}

/** The board shows the move as made; this is how it came about. */
export function startAnim(slide: Slide): void {
  stopEffects();
  const [x, y] = carried?.spot ?? [0, 0];
  const start: Point | null = carried && [x, y - LIFT * (surface?.geometry.cell ?? 0)];
  play(moveEffect({ ...slide, start }), () => {
    if (slide.taken) play(captureEffect(slide.to));
  });
}

/** The board shows the moves as taken back. */
export function startRewind(slides: readonly Slide[]): void {
  stopEffects();
  play(rewindEffect(slides), () => replay(wrapper(), 'rewind', 420));
}

/** Nothing can go there: a cross on the point, and the board says no. */
export function badMoveFx(place: Place): void {
  play(refusalEffect(place));
  replay(wrapper(), 'shake', 360);
}

export function flashCheck(words = '将 军'): void {
  const stamp = byId('chCheckStamp');
  if (stamp) stamp.textContent = words;
  replay(stamp, 'show', 1350);
}

const ends = new Map<string, number>();

/** Starts the movement of this class anew, also while it still runs. It has ended when the time is over. */
function replay(element: HTMLElement | null | undefined, name: string, ms: number): void {
  if (!element) return;
  if (element.classList.contains(name)) {
    element.classList.remove(name);
    // Without this look the browser would not notice that the class was gone.
    void element.offsetWidth;
  }
  element.classList.add(name);
  clearTimeout(ends.get(name));
  ends.set(
    name,
    window.setTimeout(() => element.classList.remove(name), ms),
  );
}

const wrapper = () => surface?.canvas.parentElement;
const isStill = () => matchMedia('(prefers-reduced-motion: reduce)').matches;

function play(effect: Effect, then?: () => void): void {
  if (isStill()) {
    then?.();
    draw();
    return;
  }
  running.set(effect, { start: performance.now(), then });
  nextFrame ||= requestAnimationFrame(step);
}

function step(): void {
  nextFrame = 0;
  const now = performance.now();
  for (const [effect, { start, then }] of running) {
    if (now - start < effect.length) continue;
    running.delete(effect);
    then?.();
  }
  draw();
  if (running.size) nextFrame ||= requestAnimationFrame(step);
}

export function stopEffects(): void {
  running.clear();
  cancelAnimationFrame(nextFrame);
  nextFrame = 0;
}
