/** What all painters of boards share. They get a context, sizes in display pixels and `Ink`; none knows the page. */
export type Canvas = CanvasRenderingContext2D;

export type Point = readonly [x: number, y: number];

/** `ink('wood')` is the value of --bd-wood. */
export interface Ink {
  (role: string): string;
  font: string;
}

/** The colours of the games as they stand on this element. */
export function inkOf(element: Element): Ink {
  const style = getComputedStyle(element);
  const seen = new Map<string, string>();
  const ink = (role: string) => {
    const known = seen.get(role) ?? style.getPropertyValue(`--bd-${role}`).trim();
    seen.set(role, known);
    return known;
  };
  return Object.assign(ink, { font: style.fontFamily });
}

/** Sharp on every screen: the buffer follows the device, all drawing is in display pixels. */
export function sized(canvas: HTMLCanvasElement, width: number, height = width): Canvas {
  const ratio = window.devicePixelRatio || 1;
  canvas.width = Math.round(width * ratio);
  canvas.height = Math.round(height * ratio);
  canvas.style.width = `${width}px`;
  canvas.style.height = `${height}px`;
  const ctx = canvas.getContext('2d');
  if (!ctx) throw new Error('board: this device paints no canvas');
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  return ctx;
}

/** The four corners around a point. */
export const CORNERS: readonly Point[] = [
  [1, 1],
  [1, -1],
  [-1, 1],
  [-1, -1],
];

export function disc(ctx: Canvas, x: number, y: number, radius: number): void {
  ctx.beginPath();
  ctx.arc(x, y, radius, 0, 2 * Math.PI);
}

export function line(ctx: Canvas, ...points: readonly Point[]): void {
  ctx.beginPath();
  for (const [x, y] of points) ctx.lineTo(x, y);
  ctx.stroke();
}

const stills = new Map<string, HTMLCanvasElement>();

/**
 * What never changes (a board, a piece) is painted once and copied from then on: moves run at sixty
 * pictures a second.
 */
export function still(
  name: string,
  width: number,
  height: number,
  ink: Ink,
  paint: (ctx: Canvas) => void,
): HTMLCanvasElement {
  const key = [name, width, height, window.devicePixelRatio, ink('wood')].join();
  const known = stills.get(key);
  if (known) return known;
  const copy = document.createElement('canvas');
  paint(sized(copy, width, height));
  stills.set(key, copy);
  return copy;
}
