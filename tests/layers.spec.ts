import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import type { Standin } from '../standin/server';
import { expect, test } from './fixture';
import { CARDS, type Card, type Layer, named, OTHERS, PLACES, SCREENS, WORDS } from './layers';
import { cardsOf, close, coverOf, findWords, lying, open } from './lying';
import { memberNamed } from './members';
import { NEWS, readNews } from './news';
import { enlargeText, MEDIA, type Phone, stopClock } from './phone';

/** Votes of the journey can still be cast. */
const NOON = Date.parse('2026-12-04T12:00:00+08:00');
const PHOTO = readFileSync(join(MEDIA, 'i_shore.jpg')).toString('base64');
const atNoon = {
  native: { picture: `data:image/jpeg;base64,${PHOTO}` },
  async before(page: Page) {
    await page.clock.install({ time: NOON });
    // What slides in does so by a clock of the browser's own, which nobody can stop.
    await page.emulateMedia({ reducedMotion: 'reduce' });
  },
};

test.beforeEach(({ server }) => {
  const started = Date.now();
  server.world.now = () => NOON + Date.now() - started;
});

for (const [i, { name, enter, own }] of PLACES.entries()) {
  test(`whatever opens in whatever order over ${name}: the last lies on top, is used alone, and closes first`, async ({
    member,
    server,
  }) => {
    const phone = await member('林汐', atNoon);
    const { page } = phone;
    await phone.sees('消息');
    await enter(phone, server);
    await stopClock(phone);
    for (const layer of own) {
      await open(phone, layer);
      expect(await lying(phone)).toEqual([layer.name]);
    }

    const passing = [...own, ...OTHERS].flatMap((one) => (one.isPassing ? [one.name] : []));
    const lasting = (names: readonly string[]) => names.filter((one) => !passing.includes(one));
    const news = shuffled(Object.values(NEWS), 3 + i);
    const written = named('意见反馈');
    const others = OTHERS.filter((one) => one !== written);
    // Screens that are asked for again come up from beneath the others.
    const order = shuffled([...SCREENS, ...SCREENS, ...CARDS, ...others], 3 + i);
    for (const [at, layer] of [written, ...order].entries()) {
      const screen = 'over' in layer ? layer.over : layer.name;
      const before = await lying(phone);
      const closed = [screen, ...cardsOf(screen), ...coverOf(screen, before)];
      await open(phone, layer);
      if (layer.field) await page.locator(layer.field).fill(WORDS);
      for (const key of ['Tab', 'Shift+Tab', 'Shift+Tab', 'Tab']) await page.keyboard.press(key);
      // It waits for the half-written feedback beneath all of these.
      if (at % 5 === 4) await news.pop()?.(phone, server);
      const rest = before.filter((one) => !closed.includes(one));
      expect(lasting(await lying(phone)), layer.name).toEqual(
        lasting([...rest, ...new Set([screen, layer.name])]),
      );
    }
    expect(news).toEqual([]);

    const key = i % 2 ? 'Escape' : 'back';
    while ((await lying(phone)).length > 1) await close(phone, key);
    await findWords(phone, (await lying(phone))[0]);
    await phone.shell.back();
    expect(await readNews(phone)).toEqual(Object.keys(NEWS).sort());
  });
}

test('what joins the page beneath a screen is as far away as the page', async ({ member }) => {
  const phone = await member('林汐', atNoon);
  await phone.sees('消息');
  await open(phone, named('关注心理健康'));
  await open(phone, named('要离开一起听吗？'));
  await phone.tap('放下小窗，继续听');
  await expect(phone.page.locator('.sv-mini')).toBeAttached();
  expect(await lying(phone)).toEqual(['关注心理健康']);
});

/** Questions of single rooms, which come up in the same way as cards of `layers.ts`, and what follows in a screen. */
const ASKED: readonly (Layer | Card)[] = [
  {
    name: '澄音季',
    from: 'season/home/ask-pane',
    open: ({ page }) => page.evaluate(() => window.QNL_SV?.open?.('mbti')),
  },
  {
    name: '退出这一局？',
    from: 'games/shared/parts',
    over: '扫雷',
    taps: ['.mine-layer [data-mi="diff"]', '.mine-layer .bd-back'],
  },
  {
    name: '跟着芷歌去旅行',
    from: 'activities/travel/sections/invitation',
    over: '跟着芷歌去旅行',
    taps: ['[data-tv-invite]', '[data-tv-copy-link]'],
  },
  {
    name: '关注心理健康',
    from: 'activities/care/relax/scan',
    over: '关注心理健康',
    taps: ['text=开始放松'],
  },
];
const SHAPES = {
  'is small': { width: 320, height: 568 },
  'lies on its side': { width: 568, height: 320 },
} as const;
const IN_PLACES = [
  { name: 'any page', enter: async () => {}, own: [...CARDS, ...OTHERS, ...ASKED] },
  {
    name: 'a birthday',
    async enter(phone: Phone, server: Standin) {
      memberNamed(server, '林汐').birthday = { calendar: 'solar', y: 2001, m: 12, d: 4 };
      // It is looked for at a start only, which a busy machine may have left behind by now.
      await phone.page.reload();
    },
    own: [{ name: '生日祝福', from: 'shell/news/birthday-card', open: async () => {} }],
  },
  // A film that fills the screen has no end.
  ...PLACES.filter(({ name }) => name !== 'the community'),
];

for (const [shape, size] of Object.entries(SHAPES)) {
  for (const { name, enter, own } of IN_PLACES) {
    test(`each button of what lies over ${name} can be reached with large letters on a phone that ${shape}`, async ({
      member,
      server,
    }) => {
      const phone = await member('林汐', {
        ...atNoon,
        async before(page) {
          await atNoon.before(page);
          await page.setViewportSize(size);
          await page.addInitScript(enlargeText, 150);
        },
      });
      await phone.sees('消息');
      await enter(phone, server);
      for (const layer of own) {
        await open(phone, layer);
        const box = phone.page.locator(`[role$="dialog"][aria-label="${layer.name}"]`);
        expect.soft(await box.evaluate(outOfReach), layer.name).toEqual([]);
      }
    });
  }
}

/** Runs in the page: the buttons that no finger gets wholly into sight. */
function outOfReach(box: Element): string[] {
  const buttons = [...box.querySelectorAll('button')].filter((one) => one.getClientRects().length);
  const isOut = (button: HTMLElement): boolean => {
    button.scrollIntoView({ block: 'center' });
    for (let around = button.parentElement; around; around = around.parentElement) {
      // Only a script can scroll what is hidden.
      const { overflowX, overflowY } = getComputedStyle(around);
      if (overflowX === 'hidden') around.scrollLeft = 0;
      if (overflowY === 'hidden') around.scrollTop = 0;
    }
    const { x, y, width, height } = button.getBoundingClientRect();
    return ![0.1, 0.9].every((part) =>
      button.contains(document.elementFromPoint(x + part * width, y + height / 2)),
    );
  };
  return buttons.filter(isOut).map((one) => one.textContent?.trim() ?? '');
}

/** By these ways everything is laid over the page. */
const WAYS = [
  'games/shared/game-layer',
  'shell/frame/focus-layer',
  'shell/frame/layer',
  'shell/frame/overlay',
];
/** What comes by itself, and what games ask: `news.spec.ts` meets them. */
const MET = ['games/mine/screens/rules', 'games/shared/parts', 'shell/news/birthday-card'];
/** The wait for a room, which comes and goes before most of these. */
const PASSES = 'shell/frame/wait';

test('nothing that can lie over the page is missing in `layers.ts`', () => {
  const source = join(import.meta.dirname, '../src');
  const lays = /(?<!function )\b(createLayer|gameLayer|putOnTop|mountOverlay)\(|aria-modal="true"/;
  const files = readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.ts$/.test(file))
    .filter((file) => lays.test(readFileSync(join(source, file), 'utf8')))
    .map((file) => file.replaceAll('\\', '/').replace(/\.ts$/, ''));
  const all = [...SCREENS, ...CARDS, ...OTHERS, ...PLACES.flatMap(({ own }) => own)];
  const known = [...all.flatMap(({ from }) => from.split(' ')), ...WAYS, ...MET, PASSES];
  expect(files.filter((file) => !known.includes(file))).toEqual([]);
});

/** The same for the same seed. */
function shuffled<T>(all: readonly T[], seed: number): T[] {
  const left = [...all];
  const order: T[] = [];
  for (let random = seed; left.length; ) {
    random = (random * 48_271) % 2_147_483_647;
    order.push(...left.splice(random % left.length, 1));
  }
  return order;
}
