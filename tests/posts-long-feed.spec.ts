import { expect, test } from './fixture';
import type { Phone } from './phone';

/** The ids of the cards on the screen, and of those among them that hold nothing. */
function inView({ page }: Phone): Promise<{ all: string[]; empty: string[] }> {
  return page.locator('.scroll').evaluate((area) => {
    const { top, bottom } = area.getBoundingClientRect();
    const shown = [...area.querySelectorAll<HTMLElement>('.post')].filter((card) => {
      const box = card.getBoundingClientRect();
      return box.bottom > top + 1 && box.top < bottom;
    });
    const ids = (cards: HTMLElement[]) => cards.map((card) => card.dataset.id ?? '');
    return { all: ids(shown), empty: ids(shown.filter((card) => !card.textContent)) };
  });
}

/** Runs in the page: cards that were never on the screen find their heights first. */
function restingPlace(card: Element): Promise<number> {
  return new Promise((resolve) => {
    let place = Number.NaN;
    let frames = 0;
    const look = (): void => {
      const { top } = card.getBoundingClientRect();
      frames = top === place ? frames + 1 : 0;
      place = top;
      if (frames === 6) resolve(top);
      else requestAnimationFrame(look);
    };
    look();
  });
}

test('hundreds of posts stay light, and a reader far down keeps the place', async ({
  member,
  server,
}) => {
  test.slow();
  const writer = server.as('砚秋');
  for (let n = 0; n < 130; n++) await writer.post(`第 ${n} 盏灯`.repeat((n % 9) + 1));
  const phone = await member('林汐');
  await phone.goTo('社区');
  const { page } = phone;
  const area = page.locator('.scroll');
  const foot = page.locator('.load-more');
  while (!(await foot.getByText('已加载全部').isVisible())) {
    const last = await page.locator('.post').last().elementHandle();
    await foot.scrollIntoViewIfNeeded();
    await last?.evaluate(restingPlace);
    await foot.getByRole('button').scrollIntoViewIfNeeded();
    const before = await last?.evaluate(restingPlace);
    await phone.tap('加载更早帖子');
    await expect(foot).not.toContainText('正在');
    expect(await last?.evaluate(restingPlace)).toBeCloseTo(before ?? 0, 0);
  }
  expect(await page.locator('.post').count()).toBeGreaterThan(180);
  expect(await page.locator('.post .post-head').count()).toBeLessThan(120);

  for (const share of [0.5, 0.2, 0.9, 0.4]) {
    await area.evaluate((all, part) => all.scrollTo(0, all.scrollHeight * part), share);
    await expect.poll(async () => (await inView(phone)).empty).toEqual([]);
  }

  const id = (await inView(phone)).all[1];
  const card = page.locator(`.post[data-id="${id}"]`);
  const place = () => card.evaluate((one) => one.getBoundingClientRect().top);
  const before = await place();
  await phone.tap(card.locator('.post-body'));
  await phone.tap('返回');
  await expect.poll(async () => Math.abs((await place()) - before)).toBeLessThan(2);
  // The other cards come in around it.
  await expect.poll(() => page.locator('.post .post-head').count()).toBeGreaterThan(80);
  expect(Math.abs((await card.evaluate(restingPlace)) - before)).toBeLessThan(2);
});
