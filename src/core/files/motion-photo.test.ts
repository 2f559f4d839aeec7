/*
 * Builds files from a fake photo, fillers and fake clips, and checks that the search returns
 * exactly the last fitting clip, or null. Sizes sit close to the limits: the small file has 3002 +
 * 16,000 bytes, just under the 20,000 required.
 */
import { expect, test } from 'vitest';
import { extractMotionVideo } from './motion-photo';

/** A photo as far as the search can tell: ends with the mark of a JPEG's end. */
const photo = [...Array(5000).fill(7), 0xff, 0xd9];

function clip(size: number, second = 'moov'): number[] {
  const text = (word: string) => [...word].map((sign) => sign.charCodeAt(0));
  // A first box of 16 bytes, as its own length says, then the head of a second. The filler of ones
  // can imitate neither a box name nor a photo's end.
  const start = [0, 0, 0, 16, ...text('ftypmp42'), 0, 0, 0, 0, 0, 0, 0, 8, ...text(second)];
  return [...start, ...Array(size - start.length).fill(1)];
}

test('the clip of a motion photo is cut out', () => {
  const last = clip(16_000);
  const rows: [string, number[], number[] | null][] = [
    ['photo and clip', [...photo, ...last], last],
    ['two clips', [...photo, ...clip(20_000), ...last], last],
    ['a few bytes between', [...photo, 0, 0, 0, ...last], last],
    ['a video', clip(30_000), null],
    ['a clip too short', [...photo, ...Array(9000).fill(0), ...clip(15_999)], null],
    ['a small file', [...photo.slice(2000), ...last], null],
    ['a word in the photo', [...photo, ...clip(30_000, 'text')], null],
    ['photo too far before', [...photo, ...Array(2 * 1024 * 1024).fill(0), ...last], null],
  ];
  for (const [name, file, found] of rows) {
    const bytes = new Uint8Array(file);
    const cut = extractMotionVideo(bytes);
    expect(cut && [...cut], name).toEqual(found);
    expect(extractMotionVideo(bytes.buffer)?.length, name).toBe(found?.length);
  }
});
