const FTYP = 0x66747970;
const SMALLEST_PHOTO = 20_000;
const SMALLEST_CLIP = 16_000;
/** How far before the clip the photo may end. */
const GAP = 2 * 1024 * 1024;
const SECOND_BOXES = ['moov', 'mdat', 'free', 'wide', 'uuid', 'meta', 'moof', 'sidx'];

/**
 * Many phones append a short MP4 to a JPEG. This finds the clip and copies it out of the file's
 * bytes; null when there is none. The file is read once, however many false starts it holds.
 */
export function extractMotionVideo(file: ArrayBuffer | Uint8Array): Uint8Array<ArrayBuffer> | null {
  const bytes = file instanceof Uint8Array ? file : new Uint8Array(file);
  if (bytes.length < SMALLEST_PHOTO) return null;
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let clip = -1;
  let photoEnd = -1;
  let searched = 0;
  for (
    let at = bytes.indexOf(0x66, 8);
    at >= 0 && at <= bytes.length - 13;
    at = bytes.indexOf(0x66, at + 1)
  ) {
    const start = at - 4;
    if (view.getUint32(at) !== FTYP || !startsClip(view, start)) continue;
    const found = lastEndOfImage(bytes, searched, start);
    if (found >= 0) photoEnd = found;
    searched = start - 1;
    const isAfterPhoto = photoEnd >= 0 && photoEnd >= start - GAP;
    if (isAfterPhoto && bytes.length - start >= SMALLEST_CLIP) clip = start;
  }
  return clip < 0 ? null : new Uint8Array(bytes.subarray(clip));
}

/** Whether a whole first box stands here, followed by one that clips go on with. */
function startsClip(view: DataView, start: number): boolean {
  const size = view.getUint32(start);
  const next = start + size + 4;
  if (size < 12 || next + 4 > view.byteLength) return false;
  const type = String.fromCharCode(...[0, 1, 2, 3].map((i) => view.getUint8(next + i)));
  return SECOND_BOXES.includes(type);
}

/** Where the last end-of-image mark lies wholly between the two places, or -1. */
function lastEndOfImage(bytes: Uint8Array, from: number, to: number): number {
  for (let at = to - 2; at >= from; at--) {
    if (bytes[at] === 0xff && bytes[at + 1] === 0xd9) return at;
  }
  return -1;
}
