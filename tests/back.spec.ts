import type { App } from '../src/core/app';
import { expect, test } from './fixture';
import type { Phone } from './phone';

type Inside = { G: App; heard: string[] };

/** Where the member is, and what rooms that look after themselves were asked to do. */
const place = ({ page }: Phone) =>
  page.evaluate(() => {
    const { G, heard } = globalThis as unknown as Inside;
    return [G.ui?.view, heard.splice(0).join(' ')];
  });

test('the hut has the first word on every way back, and is left only once', async ({ member }) => {
  const phone = await member('林汐', { native: true });
  const { page } = phone;
  await phone.goTo('社区');
  const before = await page.evaluate(() => history.length);
  await page.evaluate(() => {
    const inside = globalThis as unknown as Inside;
    const { G } = inside;
    inside.heard = [];
    G.Zhiri = { back: () => void inside.heard.push('back') };
    G.app?.go('zhiri');
    G.app?.go('zhiri');
  });
  for (const swipe of [1, 2]) {
    await page.goBack();
    await expect.poll(() => place(phone), `swipe ${swipe}`).toEqual(['zhiri', 'back']);
  }
  await page.evaluate(() => void (globalThis as unknown as Inside).G.app?.openDialog({}));
  expect(await phone.shell.back()).toBe(true);
  expect(await place(phone)).toEqual(['zhiri', 'back']);
  expect(await page.evaluate(() => history.length)).toBe(before + 1);

  await page.evaluate(() => {
    const { app } = (globalThis as unknown as Inside).G;
    app?.leaveZhiriHistory();
    app?.goBack();
  });
  await expect.poll(() => page.evaluate(() => history.state)).toBeNull();
  expect(await place(phone)).toEqual(['community', '']);
});

test('the back key closes the season before the picture, and the picture before the page', async ({
  member,
}) => {
  const phone = await member('林汐', { native: true });
  const { page } = phone;
  await phone.goTo('社区');
  await page.locator('.post-media [data-act]').first().tap();
  const viewer = page.locator('.viewer.show');
  await expect(viewer).toBeVisible();
  await page.evaluate(() => {
    const inside = globalThis as unknown as Inside;
    inside.heard = [];
    let isOpen = true;
    inside.G.SV = {
      isOpen: () => isOpen,
      close() {
        isOpen = false;
        inside.heard.push('closed');
      },
    };
    const chat = document.createElement('div');
    chat.id = 'svChatPage';
    document.body.append(chat);
  });

  await phone.shell.back();
  await expect(page.locator('#svChatPage')).toHaveCount(0);
  expect(await place(phone)).toEqual(['community', '']);
  await phone.shell.back();
  expect(await place(phone)).toEqual(['community', 'closed']);
  await expect(viewer).toBeVisible();
  await phone.shell.back();
  await expect(viewer).toHaveCount(0);
  expect(await place(phone)).toEqual(['community', '']);
});
