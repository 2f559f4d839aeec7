import type { Locator } from '@playwright/test';
import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import { enlargeText } from './phone';

test('what comes in above leaves what is read in its place', async ({ server, member }) => {
  const phone = await member('林汐');
  const post = await server.as('林汐').post('今天的海');
  await phone.goTo('社区');
  await phone.sees('今天的海');
  const area = phone.page.locator('.scroll');
  const place = () =>
    area.evaluate((all) => {
      const checkin = all.querySelector('.comm-checkin');
      return Number(checkin?.getBoundingClientRect().top) - all.getBoundingClientRect().top;
    });
  // What the browser holds on to must stay itself: cards further up still wait for their figures.
  await area.evaluate((all) => all.querySelector('.comm-checkin')?.scrollIntoView());
  const before = await place();

  const today = new Date(Date.now() + 8 * 3_600_000);
  const linxi = server.world.members.get(server.as('林汐').uid);
  const birthday = {
    calendar: 'solar',
    y: 2001,
    m: today.getUTCMonth() + 1,
    d: today.getUTCDate(),
  };
  if (linxi) Object.assign(linxi, { birthday });
  await expect(async () => {
    server.push('林汐', { type: 'meRefresh' });
    server.push('林汐', { type: 'like', postId: post, likes: 1 });
    await expect(phone.page.locator('.birthday-banner')).toBeAttached({ timeout: 500 });
  }).toPass();
  // The browser moves the page with its next frame.
  await expect.poll(place).toBeCloseTo(before, 0);
});

test('a film that finds its shape holds nobody back from what has come in above', async ({
  page,
  load,
}) => {
  const scroll = await load<typeof import('../src/shell/page/scroll')>('shell/page/scroll');
  const moved = await page.evaluate(async ({ keepPlace }) => {
    const frames = async () => {
      for (let i = 0; i < 3; i++) await new Promise(requestAnimationFrame);
    };
    const add = (parent: Element, height: number, name = '') => {
      const box = document.createElement('div');
      box.style.height = `${height}px`;
      box.className = name;
      parent.prepend(box);
      return box;
    };
    const stage = add(document.body, 600);
    stage.id = 'stage';
    const area = add(stage, 600, 'scroll');
    area.style.overflow = 'auto';
    const film = add(area, 2000, 'post');
    const read = add(area, 500);
    area.scrollTo(0, 250);
    await frames();
    const before = read.getBoundingClientRect().top;
    keepPlace(() => {
      film.style.height = '3000px';
    });
    add(area, 97);
    await frames();
    return read.getBoundingClientRect().top - before;
  }, scroll);
  expect(moved).toBe(0);
});

test('words that the phone enlarges are seen whole, and ruled lines stay below them', async ({
  member,
}) => {
  const phone = await member('林汐', { before: (page) => page.addInitScript(enlargeText, 130) });
  await phone.goTo('社区');
  const cards = phone.page.locator('.concert-card');
  await expect(cards).toHaveCount(2);
  const cut = await cards.evaluateAll(
    (all) =>
      all.filter((one) => one.scrollHeight > one.clientHeight || one.scrollWidth > one.clientWidth)
        .length,
  );
  expect(cut).toBe(0);

  // Of phrases that are a little longer than a line, the mark at the end stands on none of its own.
  const lonely = await phone.page.evaluate(() => {
    const { G } = globalThis as unknown as { G: App };
    return Array.from({ length: 24 }, (_, i) => {
      G.toast?.(`${'潮'.repeat(12 + i / 4)}${'1'.repeat(i % 4)}。`);
      const words = document.querySelector('.toast')?.firstChild as Text;
      const end = new Range();
      end.setStart(words, words.length - 2);
      end.setEnd(words, words.length);
      return end.getClientRects().length;
    }).filter((lines) => lines > 1).length;
  });
  expect(lonely).toBe(0);

  await phone.page.evaluate(() => (globalThis as unknown as { G: App }).G.Jungle?.open?.());
  await phone.tap(phone.page.locator('[data-d=easy]'));
  const heights = await phone.page
    .locator('.jg-cell')
    .evaluateAll((cells) => cells.map((cell) => Math.round(cell.getBoundingClientRect().height)));
  expect(new Set(heights).size, 'each piece stands in its cell').toBe(1);
  await phone.page.evaluate(() => (globalThis as unknown as { G: App }).G.Jungle?.close?.());

  await phone.act('mental-open');
  const letter = phone.page.getByLabel('信的内容');
  const line = await letter.evaluate((field) => getComputedStyle(field).lineHeight);
  await expect(letter).toHaveCSS('background-image', new RegExp(`[ (]${line}\\)+$`));
});

test('a page that follows another is read from its beginning, however long that one was', async ({
  member,
}) => {
  const phone = await member('林汐', {
    async before(page) {
      await page.setViewportSize({ width: 320, height: 460 });
      await page.addInitScript(enlargeText, 150);
    },
  });
  const { page } = phone;
  const turn = async (area: Locator, next: Locator) => {
    const end = await area.evaluate((all) => {
      all.scrollTo(0, all.scrollHeight);
      return all.scrollTop;
    });
    expect(end).toBeGreaterThan(0);
    await phone.tap(next);
    await expect.poll(() => area.evaluate((all) => all.scrollTop)).toBe(0);
  };
  await phone.act('replay-tutorial');
  await phone.sees('欢迎来到岚汐');
  for (const next of ['下一步', '上一页']) {
    await turn(page.locator('.scroll'), page.getByText(next));
  }

  await page.evaluate(() => window.QNL_SV?.open?.('mbti', { inside: true }));
  await phone.tap(page.locator('[data-mb-mode=short]'));
  for (const next of ['.sv-choice', '.sv-prev']) {
    await turn(page.locator('#svMbtiBody'), page.locator(next).last());
  }
});
