import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import { test as moduleTest } from './modules';
import { stopClock } from './phone';

test('links lead to a post or an invitation, whatever their sender made of them', async ({
  server,
  member,
}) => {
  const id = await server.as('阿檀的猫').post('退潮以后见');
  const { page, sees, tap } = await member('林汐', { at: `#post=${id}` });
  const shown = () =>
    page.evaluate(() => {
      const { ui } = (globalThis as unknown as { G: App }).G;
      return [ui?.view, ui?.postId, location.hash];
    });
  await expect.poll(shown).toEqual(['postDetail', id, '']);

  const opens = (link: unknown) => page.evaluate((given) => window.QNL_OPEN_POST?.(given), link);
  for (const wrong of ['p12345', 'P123456', 'p123456x', '', null, { id }]) {
    expect(await opens(wrong), String(wrong)).toBe(false);
  }
  expect(await opens('p999999')).toBe(true);
  await sees('这条帖子已删除或不存在');
  const [oldest] = [...server.world.posts].sort((one, other) => one.ts - other.ts);
  await opens(oldest?.id);
  await expect.poll(shown).toEqual(['postDetail', oldest?.id, '']);

  // The menu of one post must not lie over another.
  const next = await server.as('阿檀的猫').post('明天也来');
  const isHere = (post: string) =>
    page.evaluate(
      (given) => Boolean((globalThis as unknown as { G: App }).G.Store?.findPost(given)),
      post,
    );
  await expect.poll(() => isHere(next)).toBe(true);
  await tap(page.locator('.post-more'));
  const menu = page.locator('.sheet.show');
  await expect(menu).toBeVisible();
  await opens(next);
  await expect.poll(shown).toEqual(['postDetail', next, '']);
  await expect(menu).toHaveCount(0);

  const invite = (token: string) => page.evaluate((given) => window.QNL_OPEN_QUIZ?.(given), token);
  const kept = () =>
    page.evaluate(() => (globalThis as unknown as { G: App }).G.Store?.get().quizInvite);
  for (const wrong of ['qinv_1234567', 'qinv_1234-5678', 'x qinv_12345678']) await invite(wrong);
  await sees('邀请链接无效或已过期');
  expect(await kept()).toBeUndefined();
  await invite(' qinv_Ab345678\n');
  expect(await kept()).toBe('qinv_Ab345678');
});

test('a friend without an account reads the shared post as a guest, unless they are signing in', async ({
  server,
  visitor,
  faults,
}) => {
  const id = await server.as('阿檀的猫').post('退潮以后见');
  const letGo = faults.hold({ path: '/api/posts' });
  const phone = await visitor({
    native: true,
    at: `#post=${id}`,
    before: (page) => page.clock.install(),
  });
  await phone.write('6 位编号，或注册时填的用户名', '林汐');
  await phone.page.getByLabel('我已阅读并同意').check();
  const arrived = phone.page.waitForResponse(/api\/posts/);
  letGo();
  await arrived;
  await phone.catchesUp();
  await phone.page.clock.runFor(2000);
  await expect(phone.page.getByText('退潮以后见')).toHaveCount(0);
  await phone.write('6 位编号，或注册时填的用户名', '');
  await phone.page.getByLabel('我已阅读并同意').uncheck();
  await phone.sees('退潮以后见');
  await phone.tap(phone.page.locator('[data-act="like"]'));
  await phone.tap('继续浏览');
  await phone.shell.back();
  await expect(phone.page.locator('#tabbar .active')).toHaveText('社区');
});

test('a link copied in another app opens once, and a glance aside opens none', async ({
  member,
}) => {
  const phone = await member('林汐', {
    native: true,
    before: (page) => page.clock.install(),
  });
  const { clock } = phone.page;
  const opened = phone.page.locator('.toast.show', { hasText: '已打开剪贴板里的帖子' });
  const lookAway = async (time: number) => {
    await phone.leave();
    await clock.runFor(time);
    await phone.comeBack();
    await clock.runFor(600);
  };
  await expect(phone.page.locator('#tabbar')).toBeVisible();
  await stopClock(phone);
  await clock.runFor(2000);

  await phone.shell.answer('readClipboard', '快看 https://QUENLO.example/p/p1000001?x=1');
  await lookAway(1000);
  await expect(opened).toBeHidden();
  // The screen comes first, then the focus, and only with it the clipboard.
  const focus = (isHere: boolean) =>
    phone.page.evaluate((has) => {
      document.hasFocus = () => has;
      if (has) dispatchEvent(new Event('focus'));
    }, isHere);
  await focus(false);
  await lookAway(1300);
  await expect(opened).toBeHidden();
  await focus(true);
  await clock.runFor(600);
  await expect(opened).toBeVisible();
  await clock.runFor(2000);
  await lookAway(1300);
  await expect(opened).toBeHidden();
});

test('a copied link calls no post deleted that has yet to come', async ({
  server,
  visitor,
  faults,
}) => {
  const id = await server.as('阿檀的猫').post('退潮以后见');
  const phone = await visitor({ native: true, before: (page) => page.clock.install() });
  await phone.sees('暂不登录，先看看');
  const letGo = faults.hold({ path: '/api/posts' });
  const mend = faults.fail(502, { path: '/api/posts' });
  await phone.shell.answer('readClipboard', `https://quenlo.example/p/${id}`);
  await phone.leave();
  await phone.page.clock.runFor(1300);
  await phone.comeBack();
  await phone.page.clock.runFor(600);
  await phone.sees('已打开剪贴板里的帖子');
  await expect(phone.page.getByRole('status', { name: '正在读取帖子' })).toBeVisible();
  letGo();
  await phone.sees('帖子没有加载出来');
  mend();
  await phone.tap('重新加载');
  await phone.sees('退潮以后见');
});

type NetBar = typeof import('../src/shell/phone/net-bar');

moduleTest('waiting shows from three seconds on, and not for ever', async ({ page, load }) => {
  const bar = await load<NetBar>('shell/phone/net-bar');
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1000);
  await page.evaluate(() => {
    document.body.innerHTML = '<div id="frame"></div>';
  });
  const begin = () => page.evaluate((module) => module.netBegin(), bar);
  const end = () => page.evaluate((module) => module.netEnd(), bar);
  const words = page.getByText('正在同步…');

  await begin();
  await page.clock.runFor(2900);
  await end();
  await page.clock.runFor(500);
  await expect(words).toBeHidden();

  await begin();
  await begin();
  await page.clock.runFor(3100);
  await end();
  await expect(words).toBeVisible();
  await end();
  await expect(words).toBeHidden();

  await begin();
  await page.clock.runFor(6900);
  await expect(words).toBeVisible();
  await page.clock.runFor(200);
  await expect(words).toBeHidden();
});
