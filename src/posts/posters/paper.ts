/** What the posters are drawn with. Places are pixels of the picture, texts stand on their baseline. */
export type Paper = CanvasRenderingContext2D;

const FACES = '"PingFang SC", "Microsoft YaHei", "HarmonyOS Sans SC", sans-serif';

export interface Style {
  weight: number;
  size: number;
  colour: string;
  align?: CanvasTextAlign;
  baseline?: CanvasTextBaseline;
  /** Names of type faces, the first that the phone has. */
  faces?: string;
  /** Longer words are written smaller. */
  most?: number;
}

export function write(paper: Paper, words: string, x: number, y: number, style: Style): void {
  const { weight, colour, align = 'left', baseline = 'alphabetic', faces = FACES, most } = style;
  let { size } = style;
  paper.font = `${weight} ${size}px ${faces}`;
  const width = paper.measureText(words).width;
  if (most && width > most) {
    size *= most / width;
    paper.font = `${weight} ${size}px ${faces}`;
  }
  Object.assign(paper, { fillStyle: colour, textAlign: align, textBaseline: baseline });
  paper.fillText(words, x, y);
}

/** Breaks between any two characters. Returns the baseline of the last line. */
export function wrap(
  paper: Paper,
  words: string,
  [x, y]: readonly [number, number],
  [width, lineHeight]: readonly [number, number],
  style: Style,
): number {
  paper.font = `${style.weight} ${style.size}px ${FACES}`;
  let at = y;
  let line = '';
  for (const sign of words) {
    if (line && paper.measureText(line + sign).width > width) {
      write(paper, line, x, at, style);
      at += lineHeight;
      line = '';
    }
    line += sign;
  }
  write(paper, line, x, at, style);
  return at;
}

export type Box = readonly [x: number, y: number, width: number, height: number];

/** The outline of a box, to be filled, drawn or cut along. */
export function rounded(paper: Paper, [x, y, width, height]: Box, radius: number): void {
  const right = x + width;
  const foot = y + height;
  paper.beginPath();
  paper.moveTo(x + radius, y);
  paper.arcTo(right, y, right, foot, radius);
  paper.arcTo(right, foot, x, foot, radius);
  paper.arcTo(x, foot, x, y, radius);
  paper.arcTo(x, y, right, y, radius);
  paper.closePath();
}

export function fillRounded(
  paper: Paper,
  box: Box,
  radius: number,
  fill: string | CanvasGradient,
): void {
  rounded(paper, box, radius);
  paper.fillStyle = fill;
  paper.fill();
}

export function outline(paper: Paper, width: number, colour: string): void {
  paper.lineWidth = width;
  paper.strokeStyle = colour;
  paper.stroke();
}

export function disc(paper: Paper, x: number, y: number, radius: number): void {
  paper.beginPath();
  paper.arc(x, y, radius, 0, 2 * Math.PI);
}

export function line(paper: Paper, from: readonly [number, number], to: readonly [number, number]) {
  paper.beginPath();
  paper.moveTo(...from);
  paper.lineTo(...to);
}

export function gradient(
  paper: Paper,
  ends: readonly [x0: number, y0: number, x1: number, y1: number],
  stops: readonly (readonly [at: number, colour: string])[],
): CanvasGradient {
  const colours = paper.createLinearGradient(...ends);
  for (const [at, colour] of stops) colours.addColorStop(at, colour);
  return colours;
}

/** Light that fades out around a point, over the given box. */
export function glow(
  paper: Paper,
  [x, y, inner, outer]: readonly [x: number, y: number, inner: number, outer: number],
  colour: string,
  share: number,
  box: Box,
): void {
  const light = paper.createRadialGradient(x, y, inner, x, y, outer);
  light.addColorStop(0, faint(colour, share));
  light.addColorStop(1, faint(colour, 0));
  paper.fillStyle = light;
  paper.fillRect(...box);
}

/** A colour that lets the ground through; the share is in percent. */
export function faint(colour: string, share: number): string {
  const alpha = Math.round((share / 100) * 255);
  return colour + alpha.toString(16).padStart(2, '0');
}
