/**
 * Draws the pictures in src/assets/site/ anew from their vector art. Run it after changing the art:
 *
 *   node tools/export-assets.js [FOLDER]
 *
 * With FOLDER, the unpacked package @twemoji/svg (`npm pack @twemoji/svg`, then `tar xf` the file:
 * the folder is `package`), it also draws the emoji.
 */
import { existsSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { chromium } from '@playwright/test';
import { findBrowser, giveUp, root } from './setup.js';

const ART = join(root, 'src/assets/art');
const SITE = join(root, 'src/assets/site');

/**
 * Width and height are twice what the app shows at most; JPEG has a quality, PNG has none.
 * @type {[art: string, file: string, width: number, height: number, quality?: number][]}
 */
const PICTURES = [
  ['brand-banner', 'brand-banner.jpg', 780, 624, 72],
  ['official-avatar', 'official-avatar.jpg', 192, 192, 84],
  ['birthday', 'birthday-splash.jpg', 690, 920, 74],
  ['mark', 'brand-icon.png', 192, 192],
  ['concert-finale', 'concert-finale.jpg', 780, 1040, 74],
  ['thanks', 'thanks-hero.jpg', 780, 1040, 74],
  ['thanks', 'thanks-thumb.jpg', 360, 480, 78],
  ['clean-banner', 'clean-banner.jpg', 780, 440, 76],
  ['tool-live', 'tool-live.png', 240, 180],
  ['tool-house', 'tool-house.png', 240, 180],
  ['zhige-portrait', 'img/zhiri-zhige.jpg', 256, 256, 82],
];

const EMOJI =
  '1f600 1f604 1f60a 1f642 1f609 1f60d 1f970 1f618 1f60e 1f914 1f605 1f602 1f979 1f622 1f62d 1f621 ' +
  '1f44d 1f44f 1f64c 1f64f 1f4aa 2728 1f319 2b50 2764-fe0f 1f499 1f9e1 1f3b5 1f3b6 1f338 1f340 1f389';

/** Pictures whose drawing has another name; the app looks for the purple heart under 1f9e1. */
const EMOJI_ART = new Map([
  ['2764-fe0f', '2764'],
  ['1f9e1', '1f49c'],
]);

/** @type {{ art: string, file: string, width: number, height: number, quality?: number | undefined }[]} */
const jobs = PICTURES.map(([art, file, width, height, quality]) => ({
  art: join(ART, `${art}.svg`),
  file: join(SITE, file),
  width,
  height,
  quality,
}));

const emojiFolder = process.argv[2];
if (emojiFolder) {
  for (const code of EMOJI.split(' ')) {
    const art = join(emojiFolder, `${EMOJI_ART.get(code) ?? code}.svg`);
    if (!existsSync(art)) giveUp(`${art} is missing: is this the package @twemoji/svg?`);
    jobs.push({ art, file: join(SITE, `emoji/apple/${code}.png`), width: 72, height: 72 });
  }
}

const executablePath = findBrowser();
const browser = await chromium.launch({
  args: ['--no-sandbox', '--force-color-profile=srgb'],
  ...(executablePath && { executablePath }),
});
const page = await browser.newPage();
for (const { art, file, width, height, quality } of jobs) {
  const drawing = readFileSync(art).toString('base64');
  await page.setViewportSize({ width, height });
  await page.setContent(
    `<body style="margin:0"><img width="${width}" height="${height}" style="display:block" src="data:image/svg+xml;base64,${drawing}">`,
  );
  await page.locator('img').evaluate((/** @type {HTMLImageElement} */ img) => img.decode());
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(
    file,
    await page.screenshot(
      quality ? { type: 'jpeg', quality } : { type: 'png', omitBackground: true },
    ),
  );
  process.stdout.write(`${file.slice(root.length + 1)}  ${statSync(file).size} bytes\n`);
}
await browser.close();
