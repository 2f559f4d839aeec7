import { isLong } from './long-picture';
import { isSideways, turnCanvas, turnOf, withoutTurn } from './photo-turn';

/** How large a picture may become, and how finely it is written. */
export interface Target {
  /** So many pixels the longer side may have. */
  longest: number;
  quality: number;
  /** Others are to read it, also the screenshot of a whole talk. */
  isRead?: boolean;
}

/** Phones still draw so many pixels in one piece. */
const HIGHEST = 16_000;

function scaleOf(width: number, height: number, { longest, isRead }: Target): number {
  if (!isRead || !isLong(width, height)) return Math.min(1, longest / width, longest / height);
  return Math.min(1, longest / 3 / width, HIGHEST / height);
}

/** The notes of the camera stand in the first of these bytes. */
const HEAD = 256 * 1024;

/** A smaller JPEG of any picture, upright. Works on the page and beside it. */
export async function shrinkPicture(file: Blob, target: Target): Promise<Blob> {
  const turn = turnOf(await file.slice(0, HEAD).arrayBuffer());
  const picture = await createImageBitmap(withoutTurn(file, turn));
  const turned = isSideways(turn.way);
  const [across, down] = turned ? [picture.height, picture.width] : [picture.width, picture.height];
  const scale = scaleOf(across, down, target);
  const width = Math.max(1, Math.round(picture.width * scale));
  const height = Math.max(1, Math.round(picture.height * scale));
  const canvas = new OffscreenCanvas(turned ? height : width, turned ? width : height);
  try {
    const context = canvas.getContext('2d', { alpha: false });
    if (!context) throw new Error('shrink-picture: nothing to draw on');
    // Where a drawing is transparent, its paper is white.
    context.fillStyle = '#fff';
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.imageSmoothingQuality = 'high';
    turnCanvas(context, turn.way, canvas.width, canvas.height);
    context.drawImage(picture, 0, 0, width, height);
    return await canvas.convertToBlob({ type: 'image/jpeg', quality: target.quality });
  } finally {
    // A large photo takes 50 MB: nobody waits for the collector with that.
    picture.close();
    canvas.width = 0;
  }
}
