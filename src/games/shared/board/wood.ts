/*
 * Paints a board's background in layers, each over the last: a gradient over the whole area, then
 * grain, two bands of light and a flower. Positions are mostly fractions of the width and height,
 * so the picture scales with the board, and the variation comes from sines of the index, so the
 * same size gives the same lines.
 */
import type { Canvas, Ink } from './canvas';

/** Wood in window light: lit at the upper left, grain along the board, a flower's shadow at the far corner. */
export function wood(ctx: Canvas, width: number, height: number, ink: Ink): void {
  const lit = ctx.createLinearGradient(0, 0, width, height);
  lit.addColorStop(0, ink('wood'));
  lit.addColorStop(1, ink('wood-2'));
  ctx.fillStyle = lit;
  ctx.fillRect(0, 0, width, height);
  // Stroke and line width come back for the caller; the fill stays the gradient, which was set
  // before the save.
  ctx.save();
  grain(ctx, width, height, ink('grain'));
  windowLight(ctx, width, height, ink('glow'));
  flower(ctx, width * 0.93, height * 1.02, width * 0.3, ink('flower'));
  ctx.restore();
}

function grain(ctx: Canvas, width: number, height: number, colour: string): void {
  ctx.lineWidth = 1;
  ctx.strokeStyle = colour;
  for (let i = 0; i < 13; i++) {
    // The sine moves a line by 0.05 to 0.65 of a step, so neighbours never swap places: the first
    // lies at 0.028 of the width.
    const x = (width * (i + 0.35 + 0.3 * Math.sin(i * 2.4))) / 12.5;
    const bend = 7 * Math.sin(i * 1.7 + 1);
    ctx.beginPath();
    ctx.moveTo(x, 0);
    ctx.bezierCurveTo(x + bend, height * 0.3, x - bend, height * 0.62, x + bend * 0.6, height);
    ctx.stroke();
  }
}

function windowLight(ctx: Canvas, width: number, height: number, colour: string): void {
  ctx.fillStyle = colour;
  for (const [from, to] of [
    [-0.1, 0.24],
    [0.3, 0.47],
  ] as const) {
    ctx.beginPath();
    // The foot lies 0.58 of the width left of the top: the first band runs from 0.36–0.70 down to
    // -0.22–0.12.
    ctx.moveTo(width * (from + 0.46), 0);
    ctx.lineTo(width * (to + 0.46), 0);
    ctx.lineTo(width * (to - 0.12), height);
    ctx.lineTo(width * (from - 0.12), height);
    ctx.fill();
  }
}

/** The flower of 芷 by the window: ten stems, a small head on each. */
function flower(ctx: Canvas, x: number, y: number, size: number, colour: string): void {
  const stems = Array.from({ length: 10 }, (_, i) => {
    // Angles fan from -0.06π to -0.94π, upwards because y grows downwards.
    const angle = -Math.PI * (0.06 + (0.88 * i) / 9);
    const tip = [x + Math.cos(angle) * size, y + Math.sin(angle) * size] as const;
    const dots = [-2, -1, 0, 1, 2].map((k) => {
      const turn = angle + k * 0.5;
      return [
        tip[0] + Math.cos(turn) * size * 0.17,
        tip[1] + Math.sin(turn) * size * 0.17,
      ] as const;
    });
    return { angle, tip, dots };
  });
  ctx.strokeStyle = colour;
  ctx.fillStyle = colour;
  ctx.lineWidth = 1.6;
  ctx.beginPath();
  for (const { angle, tip, dots } of stems) {
    ctx.moveTo(x, y);
    ctx.quadraticCurveTo(
      x + Math.cos(angle) * size * 0.4,
      y + Math.sin(angle) * size * 0.65,
      ...tip,
    );
    for (const dot of dots) {
      ctx.moveTo(...tip);
      ctx.lineTo(...dot);
    }
  }
  ctx.stroke();
  ctx.beginPath();
  for (const [dotX, dotY] of stems.flatMap((stem) => stem.dots)) {
    // Without this move the path would join the dots by lines, and the fill would cover the space
    // between.
    ctx.moveTo(dotX + 3.5, dotY);
    ctx.arc(dotX, dotY, 3.5, 0, 7);
  }
  ctx.fill();
}
