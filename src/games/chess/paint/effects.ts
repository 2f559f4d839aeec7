import { type Canvas, disc, type Ink, line, type Point } from '../../shared/board/canvas';
import type { Move, Place } from '../engine/squares';
import { type Geometry, spotOf } from './geometry';
import { paintPiece } from './pieces';

/** A piece on its way, and what stands or stood where it takes. */
export interface Slide extends Move {
  piece: string;
  taken: string;
  /** Where it was let go, when it was carried: it only settles from there. */
  start?: Point | null;
}

/** Something that plays over the board for a while. `share`: how much of its time has passed, up to 1. */
export interface Effect {
  length: number;
  hides: readonly Place[];
  paint(ctx: Canvas, geometry: Geometry, ink: Ink, share: number): void;
}

/** Pieces lift while they move: that is what makes a move felt. */
function paintSlide(
  ctx: Canvas,
  geometry: Geometry,
  ink: Ink,
  { from, to, piece, start }: Slide,
  share: number,
  lift: number,
  growth: number,
): void {
  const [x1, y1] = start ?? spotOf(geometry, from);
  const [x2, y2] = spotOf(geometry, to);
  const way = 1 - (1 - share) ** 3;
  const arc = Math.sin(Math.PI * share);
  const [x, y] = [x1 + (x2 - x1) * way, y1 + (y2 - y1) * way - arc * lift * geometry.cell];
  paintPiece(ctx, piece, x, y, geometry.cell, ink, 1, 1 + growth * arc);
}

export const moveEffect = (slide: Slide): Effect => ({
  length: 190,
  hides: [slide.to],
  paint(ctx, geometry, ink, share) {
    if (slide.taken) {
      const spot = spotOf(geometry, slide.to);
      const fading = 0.34 * (1 - share);
      paintPiece(ctx, slide.taken, ...spot, geometry.cell, ink, fading, 0.82 + 0.12 * share);
    }
    paintSlide(ctx, geometry, ink, slide, share, 0.13, 0.07);
  },
});

/** Pieces fly home, and what they had taken comes back. */
export const rewindEffect = (slides: readonly Slide[]): Effect => ({
  length: 520,
  hides: slides.flatMap(({ from, to, taken }) => (taken ? [from, to] : [to])),
  paint(ctx, geometry, ink, share) {
    for (const slide of slides) {
      if (slide.taken) {
        const spot = spotOf(geometry, slide.from);
        const [alpha, scale] = [0.2 + 0.8 * share, 0.9 + 0.1 * share];
        paintPiece(ctx, slide.taken, ...spot, geometry.cell, ink, alpha, scale);
      }
      paintSlide(ctx, geometry, ink, slide, share, 0.16, 0.06);
    }
  },
});

export const captureEffect = (place: Place): Effect => ({
  length: 340,
  hides: [],
  paint(ctx, geometry, ink, share) {
    const { cell } = geometry;
    const spot = spotOf(geometry, place);
    ctx.save();
    ctx.strokeStyle = ink('take');
    ctx.fillStyle = ink('take');
    ctx.lineWidth = 2.5;
    ctx.globalAlpha = 0.65 * (1 - share);
    disc(ctx, ...spot, (0.42 + 0.55 * share) * cell);
    ctx.stroke();
    ctx.globalAlpha = 0.25 * (1 - share);
    disc(ctx, ...spot, 0.45 * cell);
    ctx.fill();
    ctx.restore();
  },
});

/** A cross on a point where the piece cannot go. */
export const refusalEffect = (place: Place): Effect => ({
  length: 520,
  hides: [],
  paint(ctx, geometry, ink, share) {
    const [x, y] = spotOf(geometry, place);
    const arm = 0.18 * geometry.cell;
    ctx.save();
    ctx.strokeStyle = ink('last');
    ctx.lineWidth = 2.2;
    ctx.globalAlpha = Math.min(1, 2 * (1 - share));
    line(ctx, [x - arm, y - arm], [x + arm, y + arm]);
    line(ctx, [x - arm, y + arm], [x + arm, y - arm]);
    ctx.restore();
  },
});
