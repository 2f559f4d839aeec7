import { join } from 'node:path';
import type { Locator } from '@playwright/test';
import { expect, test } from './fixture';
import { MEDIA } from './phone';

const SEA = { media: ['/media/i_shore.jpg'] };

test('with keys alone one opens what there is, and comes back to where one was', async ({
  server,
  member,
}) => {
  const wave = '退潮以后';
  await server.as('砚秋').post(wave, SEA);
  for (let i = 0; i < 6; i++) await server.as('砚秋').post(`第 ${i} 天，海还在那里`.repeat(9));
  const phone = await member('林汐');
  const { page } = phone;
  const press = async (control: Locator, key = 'Enter') => {
    await control.focus();
    await page.keyboard.press(key);
  };
  const back = page.getByRole('button', { name: '返回' });

  await expect(page.getByRole('heading', { name: '消息' })).toBeFocused();
  const chat = page.getByRole('button', { name: '阿檀的猫' });
  await press(chat);
  await expect(page.locator('.nav-title')).toBeFocused();
  await press(back);
  await expect(chat).toBeFocused();
  await expect(chat).not.toHaveCSS('outline-style', 'none');

  await press(page.locator('#tabbar').getByRole('button', { name: '社区' }));
  const post = page.getByRole('article').filter({ hasText: wave });
  const picture = post.getByRole('button', { name: '第 1 张图片' });
  await press(picture, 'Space');
  await expect(page.getByRole('dialog', { name: '查看图片' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(picture).toBeFocused();

  const author = post.getByRole('button', { name: '砚秋 的主页' });
  await author.focus();
  const before = await post.boundingBox();
  await press(author);
  await expect(page.getByRole('heading', { name: '主页' })).toBeFocused();
  await press(back);
  await expect(author).toBeFocused();
  expect(await post.boundingBox()).toEqual(before);
});

test('whoever uses fingers only sees no ring and no keyboard when they come back', async ({
  member,
}) => {
  const phone = await member('林汐', { native: true });
  const { page } = phone;
  const focused = page.locator('*:focus');
  await expect(focused).toHaveText('消息');
  const finger = await phone.touch(page.getByRole('button', { name: '阿檀的猫' }));
  await expect(page.locator('.sheet.show')).toBeFocused();
  await finger.lift();
  await page.locator('.mask.show').tap({ position: { x: 10, y: 10 } });
  await expect(focused).toHaveText('消息');
  await expect(focused).toHaveCSS('outline-style', 'none');
  // Letters are keys for the browser, too.
  await phone.act('feedback');
  await page.locator('.dialog-input').tap();
  await page.keyboard.type('abc');
  await phone.shell.back();
  await expect(focused).toHaveText('消息');
  await expect(focused).toHaveCSS('outline-style', 'none');
  await phone.openChat('阿檀的猫');
  await expect(focused).toHaveClass(/nav-title/);
  await expect(focused).toHaveCSS('outline-style', 'none');
  await page.locator('#chatInput').tap();
  await page.keyboard.type('abc');
  await phone.shell.back();
  await expect(focused).toHaveClass(/chat-item/);
  await expect(focused).toHaveCSS('outline-style', 'none');
});

test('two quick taps swallow neither the keys that are pressed after them nor a photo', async ({
  member,
}) => {
  const phone = await member('林汐');
  const { page } = phone;
  await phone.goTo('社区');
  await phone.tapTwice(page.locator('.post [data-act="like"]').first());
  await page.getByRole('button', { name: '发布帖子' }).focus();
  await page.keyboard.press('Enter');
  const opened = page.waitForEvent('filechooser');
  await phone.tapTwice('图片 / 视频');
  await (await opened).setFiles(join(MEDIA, 'i_shore.jpg'));
  await expect(page.locator('.compose-cell img')).toBeVisible();
});

/** Runs in the page, as readers of the screen do: they say what joins a log that they know, unless it is busy. */
function readAloud(): void {
  const said: string[] = [];
  const known = new WeakSet<Element>();
  Object.assign(globalThis, { said });
  new MutationObserver((changes) => {
    for (const line of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
      const log = line.parentElement?.closest('[role="log"]');
      const words = line.textContent?.trim();
      if (log && known.has(log) && log.ariaBusy !== 'true' && words) said.unshift(words);
    }
    // Only now: what has come together with a log is no news.
    for (const log of document.querySelectorAll('[role="log"]')) known.add(log);
  }).observe(document, { childList: true, subtree: true });
}

test('what is said in an open chat is read out, and nothing that was said before', async ({
  member,
  server,
}) => {
  const phone = await member('林汐', { before: (page) => page.addInitScript(readAloud) });
  const { page } = phone;
  const rows = page.getByRole('log').locator('.msg');
  await expect(page.getByRole('heading', { name: '消息' })).toBeFocused();
  await phone.openChat('阿檀的猫');
  await expect(rows).toHaveCount(30);
  await phone.tap(page.getByText('查看更早消息'));
  await expect(rows).not.toHaveCount(30);
  await expect(page.getByRole('log')).not.toHaveAttribute('aria-busy');
  await server.as('阿檀的猫').say('林汐', '潮水退了');
  const said = () => page.evaluate(() => (globalThis as unknown as { said: string[] }).said);
  // After a pause they are told the time first.
  await expect
    .poll(said)
    .toEqual([expect.stringMatching(/\d+:\d+$/), expect.stringMatching(/潮水退了$/)]);
});
