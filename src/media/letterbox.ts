import type { Box } from './video-player';

/** Phones often film into a frame that is black at its edges. This finds the picture inside. */

/** Brightness (0 to 255) up to which a row or column of the sample counts as black. */
const BLACK = 18;
/** Thinner bars stay, so that no night scene is cut. */
const LEAST = { vertical: 0.15, horizontal: 0.12 };
/** Of each side of the sample: with less than that in sight, the whole picture is dark. */
const TOO_LITTLE = 0.08;

export interface Sample {
  readonly data: Uint8ClampedArray;
  readonly width: number;
  readonly height: number;
}

/**
 * The part of a video of the given size that holds the picture; null when it is the whole. "dark" when
 * this frame shows nothing to go by.
 */
export function findPicture(
  sample: Sample,
  videoWidth: number,
  videoHeight: number,
): Box | null | 'dark' {
  const { width, height } = sample;
  const rows = Array.from({ length: height }, (_, y) => lumaOf(sample, 0, y, width, 1));
  const columns = Array.from({ length: width }, (_, x) => lumaOf(sample, x, 0, 1, height));
  const [top, bottom] = blackEnds(rows);
  const [left, right] = blackEnds(columns);
  const seen = { x: 1 - left - right, y: 1 - top - bottom };
  if (seen.x < TOO_LITTLE || seen.y < TOO_LITTLE) return 'dark';

  const hasBars =
    Math.max(top, bottom) > LEAST.vertical || Math.max(left, right) > LEAST.horizontal;
  if (!hasBars) return null;
  return {
    x: Math.round(left * videoWidth),
    y: Math.round(top * videoHeight),
    width: Math.max(1, Math.round(seen.x * videoWidth)),
    height: Math.max(1, Math.round(seen.y * videoHeight)),
  };
}

/** How much of the row is black at its beginning, and how much at its end. */
function blackEnds(luma: readonly number[]): [number, number] {
  const first = luma.findIndex((value) => value >= BLACK);
  if (first < 0) return [1, 0];
  const last = luma.findLastIndex((value) => value >= BLACK);
  return [first / luma.length, (luma.length - 1 - last) / luma.length];
}

/** Mean brightness of a part of the sample, as the eye weighs the colours. */
export function lumaOf(
  { data, width }: Sample,
  left: number,
  top: number,
  across: number,
  down: number,
): number {
  let sum = 0;
  for (let y = top; y < top + down; y++) {
    for (let x = left; x < left + across; x++) {
      const at = 4 * (y * width + x);
      sum += 0.299 * (data[at] ?? 0) + 0.587 * (data[at + 1] ?? 0) + 0.114 * (data[at + 2] ?? 0);
    }
  }
  return sum / (across * down);
}
