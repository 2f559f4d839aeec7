import { expect, type Page } from '@playwright/test';
import { test } from './modules';

type Hooks = typeof import('../src/core/markup/picture-hooks');
type Addresses = typeof import('../src/core/markup/media-address');
type Compression = typeof import('../src/core/files/compress-image');

const PICTURE = '<svg xmlns="http://www.w3.org/2000/svg" width="4" height="3"/>';

/** Answers requests for pictures, those in `broken` with an error, and counts them by name. */
async function serve(page: Page, broken: Set<string>): Promise<Record<string, number>> {
  const asked: Record<string, number> = {};
  await page.route('**/media/*', (route) => {
    const name = new URL(route.request().url()).pathname.replace('/media/', '');
    asked[name] = (asked[name] ?? 0) + 1;
    return broken.has(name)
      ? route.fulfill({ status: 404 })
      : route.fulfill({ contentType: 'image/svg+xml', body: PICTURE });
  });
  return asked;
}

test('a picture that fails is asked for again, then its box shows so', async ({ page, load }) => {
  const hooks = await load<Hooks>('core/markup/picture-hooks');
  const broken = new Set(['chat', 'post', 'avatar', 'still.jpg', 'background']);
  const asked = await serve(page, broken);
  await page.evaluate((module) => {
    module.bindPictureHooks();
    document.body.innerHTML = `
      <p class="is-loading"><img data-picture="chat" src="/media/chat"></p>
      <p class="is-loading"><img data-picture="post" src="/media/post" data-fallback="/media/post"></p>
      <p class="is-loading"><img class="avatar-img" src="/media/avatar"></p>
      <p class="is-loading"><img data-picture="post" src="/media/still.jpg" data-fallback="/media/a.gif"></p>
      <p><img data-picture="background" src="/media/background"></p>
      <div class="msg-img-box is-loading"><img data-picture="chat" src="/media/wide"></div>`;
  }, hooks);

  const boxes = page.locator('p');
  await expect(boxes.nth(1)).toHaveClass('is-failed');
  await expect(boxes.nth(0)).toHaveClass('is-failed');
  await expect(boxes.nth(2)).toHaveClass('is-loading');
  await expect(boxes.nth(3)).toHaveClass('is-loaded');
  await expect(boxes.nth(4)).toHaveText('背景图加载失败，请重新上传');
  // In a chat its box takes its shape.
  await expect(page.locator('.msg-img-box')).toHaveAttribute('style', /--ar: ?1\.333/);
  expect(asked).toEqual({
    ...{ chat: 3, post: 4, avatar: 2, 'still.jpg': 1, 'a.gif': 1, background: 3 },
    wide: 1,
  });

  broken.clear();
  await page.evaluate((module) => module.imgRetryNow(document.querySelector('img')), hooks);
  await expect(boxes.nth(0)).toHaveClass('is-loaded');
});

test('a new picture is probed before a profile takes it', async ({ page, load }) => {
  const addresses = await load<Addresses>('core/markup/media-address');
  await serve(page, new Set(['broken']));
  await page.route('**/media/silent*', () => {});
  const shown = await page.evaluate(
    (module) =>
      Promise.all(
        ['fine', 'broken', 'silent'].map((name) =>
          module.probeImage(`${location.origin}/media/${name}`, name === 'silent' ? 300 : 8000),
        ),
      ),
    addresses,
  );
  expect(shown).toEqual([true, false, false]);
});

test('picked pictures become JPEGs of a bearable size', async ({ page, load }) => {
  const compression = await load<Compression>('core/files/compress-image');
  const sizes = await page.evaluate(async (module) => {
    const rows: [width: number, height: number, fullQuality: boolean][] = [
      [4000, 3000, false],
      [3000, 4000, true],
      [1200, 800, false],
      [9000, 1, false],
      [1080, 5400, false],
      [1080, 18_756, false],
    ];
    const compress = (file: Blob, fullQuality = false) =>
      new Promise<string | null>((done) => module.compressImage(file, done, fullQuality));
    const results: unknown[] = [];
    for (const [width, height, fullQuality] of rows) {
      const canvas = new OffscreenCanvas(width, height);
      canvas.getContext('2d');
      const jpeg = await compress(await canvas.convertToBlob(), fullQuality);
      const picture = new Image();
      picture.src = jpeg?.startsWith('data:image/jpeg') ? jpeg : '';
      await picture.decode();
      results.push([picture.naturalWidth, picture.naturalHeight]);
    }
    const none = new Blob(['no picture']);
    const why = module.jpegAddress(none, { longest: 9, quality: 1 }).catch(({ name }) => name);
    return [...results, await compress(none), await why];
  }, compression);
  expect(sizes).toEqual([
    ...[
      [1600, 1200],
      [1920, 2560],
      [1200, 800],
      [1600, 1],
      [320, 1600],
      [533, 9262],
    ],
    ...[null, 'InvalidStateError'],
  ]);
});

test('a photo stands upright, however the camera was held', async ({ page, load }) => {
  const compression = await load<Compression>('core/files/compress-image');
  const corners = await page.evaluate(async (module) => {
    const canvas = new OffscreenCanvas(64, 32);
    const context = canvas.getContext('2d');
    for (const [i, colour] of ['#f00', '#0f0', '#00f', '#fff'].entries()) {
      if (context) context.fillStyle = colour;
      context?.fillRect(32 * (i % 2), i < 2 ? 0 : 16, 32, 16);
    }
    const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: 1 });

    /** The photo with what cameras note in it: how they were held. */
    const held = (way: number, littleEndian: boolean) => {
      const notes = new DataView(new ArrayBuffer(36));
      notes.setUint32(0, 0xffe10022);
      notes.setUint32(4, 0x45786966);
      notes.setUint16(10, littleEndian ? 0x4949 : 0x4d4d);
      notes.setUint16(12, 42, littleEndian);
      notes.setUint32(14, 8, littleEndian);
      notes.setUint16(18, 1, littleEndian);
      notes.setUint16(20, 0x0112, littleEndian);
      notes.setUint16(22, 3, littleEndian);
      notes.setUint32(24, 1, littleEndian);
      notes.setUint16(28, way, littleEndian);
      return new Blob([jpeg.slice(0, 2), notes, jpeg.slice(2)], { type: 'image/jpeg' });
    };
    const cornersOf = async (address: string) => {
      const picture = new Image();
      picture.src = address;
      await picture.decode();
      const { naturalWidth: width, naturalHeight: height } = picture;
      const screen = new OffscreenCanvas(width, height).getContext('2d');
      screen?.drawImage(picture, 0, 0);
      const colours = [0, 1, 2, 3].map((i) => {
        const at = screen?.getImageData(i % 2 ? width - 5 : 4, i < 2 ? 4 : height - 5, 1, 1);
        return [...(at?.data ?? [])].map((one) => (one > 127 ? 1 : 0)).join('');
      });
      return `${width}×${height} ${colours.join(' ')}`;
    };
    const rows: [asBrowsersShowIt: string, asPicked: string][] = [];
    for (let way = 1; way <= 8; way++) {
      const photo = held(way, way % 2 > 0);
      const picked = await new Promise<string | null>((done) => module.compressImage(photo, done));
      rows.push([await cornersOf(URL.createObjectURL(photo)), await cornersOf(picked ?? '')]);
    }
    return rows;
  }, compression);
  expect(corners.map(([, picked]) => picked)).toEqual(corners.map(([shown]) => shown));
  expect(new Set(corners.map(([shown]) => shown)).size).toBe(8);
});
