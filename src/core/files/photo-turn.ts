/** How a camera held its picture, as the eight ways that photos may be stored. 1 is upright. */
export interface Turn {
  way: number;
  /** Where the file says so, and in which order its numbers are written. */
  at: number;
  littleEndian: boolean;
}

const UPRIGHT: Turn = { way: 1, at: -1, littleEndian: false };
const ORIENTATION = 0x0112;

/**
 * Browsers of different age disagree on whether they turn a decoded photo themselves. So the file is
 * given to them with this mark taken out, and the app turns it.
 */
export function turnOf(head: ArrayBuffer): Turn {
  const view = new DataView(head);
  try {
    const exif = exifOf(view);
    return exif < 0 ? UPRIGHT : readTurn(view, exif);
  } catch (error) {
    // A photo cut off in its head, or one that lies about its own length.
    if (error instanceof RangeError) return UPRIGHT;
    throw error;
  }
}

/** Where the notes of the camera begin in a JPEG, or -1. */
function exifOf(view: DataView): number {
  if (view.getUint16(0) !== 0xffd8) return -1;
  let at = 2;
  while (view.getUint8(at) === 0xff) {
    const mark = view.getUint8(at + 1);
    // From here on there is only the picture.
    if (mark === 0xda) return -1;
    if (mark === 0xe1 && view.getUint32(at + 4) === 0x45786966) return at + 10;
    at += 2 + view.getUint16(at + 2);
  }
  return -1;
}

function readTurn(view: DataView, start: number): Turn {
  const littleEndian = view.getUint16(start) === 0x4949;
  const list = start + view.getUint32(start + 4, littleEndian);
  for (let i = 0; i < view.getUint16(list, littleEndian); i++) {
    const entry = list + 2 + 12 * i;
    if (view.getUint16(entry, littleEndian) !== ORIENTATION) continue;
    const way = view.getUint16(entry + 8, littleEndian);
    return way > 1 && way <= 8 ? { way, at: entry + 8, littleEndian } : UPRIGHT;
  }
  return UPRIGHT;
}

/** The same file, but for a decoder that turns photos by itself: it finds nothing to turn. */
export function withoutTurn(photo: Blob, { at, littleEndian }: Turn): Blob {
  if (at < 0) return photo;
  const upright = new DataView(new ArrayBuffer(2));
  upright.setUint16(0, 1, littleEndian);
  return new Blob([photo.slice(0, at), upright.buffer, photo.slice(at + 2)], { type: photo.type });
}

/** Lays what is drawn next so that the photo stands upright in a box of this size. */
export function turnCanvas(
  context: Pick<CanvasTransform, 'transform'>,
  way: number,
  width: number,
  height: number,
): void {
  const ways: Readonly<Record<number, Parameters<CanvasTransform['transform']>>> = {
    2: [-1, 0, 0, 1, width, 0],
    3: [-1, 0, 0, -1, width, height],
    4: [1, 0, 0, -1, 0, height],
    5: [0, 1, 1, 0, 0, 0],
    6: [0, 1, -1, 0, width, 0],
    7: [0, -1, -1, 0, width, height],
    8: [0, -1, 1, 0, 0, height],
  };
  const matrix = ways[way];
  if (matrix) context.transform(...matrix);
}

/** Held sideways: width and height change places. */
export function isSideways(way: number): boolean {
  return way >= 5;
}
