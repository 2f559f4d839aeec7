import type { Page } from '@playwright/test';
import type { App } from '../src/core/base/app';
import { BUILD } from '../src/core/base/settings';
import { expect, test } from './fixture';

/** A web server, which gives its newest files under all addresses. A proxy before it may still have an old page. */
async function webServer(page: Page) {
  const gives = { files: BUILD, page: BUILD };
  await page.route(/\/(app\/[\w-]+\.(js|css))?\?/, async (route) => {
    const response = await route.fetch();
    const isPage = route.request().url().includes('/?');
    const body = (await response.text()).replaceAll(BUILD, isPage ? gives.page : gives.files);
    await route.fulfill({ response, body });
  });
  return gives;
}

test('a page that is open during a release runs nothing of the next one, and starts anew with all that is being written', async ({
  member,
  server,
}) => {
  const post = await server.as('砚秋').post('夜里写下的潮声');
  let gives = { files: '', page: '' };
  const phone = await member('林汐', {
    before: async (page) => {
      gives = await webServer(page);
    },
  });
  const { page, tap, sees, write } = phone;
  const runs = (version: string) =>
    expect(page.locator('script[type=module]').first()).toHaveAttribute('src', RegExp(version));
  const openPost = () => page.evaluate((id) => window.QNL_OPEN_POST?.(id), post);

  await phone.openChat('阿檀的猫');
  await write('输入消息', '写给阿檀的猫');
  await openPost();
  await write('友善评论，理性讨论', '写给砚秋');
  await phone.act('feedback');
  await write('比如：发帖时相册选不了', '写给官方');
  gives.files = '9.0.1';
  await phone.act('quiz-open');
  const asked = page.waitForResponse(/\/\?/);
  await tap('重新加载');
  await (await asked).finished();
  await expect(page.getByRole('dialog', { name: '没有加载出来' })).toBeVisible();
  await runs(BUILD);
  gives.page = '9.0.1';
  await tap('重新加载');
  await sees('写到一半的内容会留着。');
  await tap('离开');
  await runs('9.0.1');

  await phone.openChat('阿檀的猫');
  await expect(page.locator('#chatInput')).toHaveText('写给阿檀的猫');
  await openPost();
  await expect(page.locator('#cmInput')).toHaveValue('写给砚秋');
  await phone.act('feedback');
  await expect(page.locator('.dialog-input')).toHaveValue('写给官方');
  await tap('取消');

  await phone.act('go-compose');
  await write('记录你的二创进度、作品或想法…', '写给大家');
  Object.assign(gives, { files: '9.0.2', page: '9.0.2' });
  await page.evaluate(() => (globalThis as unknown as { G: App }).G.app?.go('security'));
  await tap('重新加载');
  await runs('9.0.2');
  await phone.goTo('社区');
  await phone.act('go-compose');
  await sees('写给大家');
});

test('a public network that answers with its sign-in page, or adds lines of its own, leads nobody out of the app', async ({
  member,
}) => {
  const phone = await member('林汐', {
    // What comes while the phone is idle would bring the styles back before the tap.
    before: (page) => page.addInitScript(() => (window.requestIdleCallback = () => 0)),
  });
  const { page, tap, sees } = phone;
  const others = '<script src="/js/portal.js?v=3.1.0"></script>';
  const pages = /\/(app\/[\w-]+\.(js|css))?\?/;
  await page.route(pages, (route) =>
    route.fulfill({ contentType: 'text/html', body: `<!doctype html>${others}<p>登录后上网` }),
  );
  await phone.goTo('社区');
  await phone.act('go-compose');
  for (const _ of [1, 2]) {
    const asked = page.waitForResponse(/\/\?/);
    await tap('重新加载');
    await (await asked).finished();
    await sees('没有加载出来');
  }
  await page.unroute(pages);
  await page.route(/\.js\?/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: `/* ${others} */\n${await response.text()}` });
  });
  await page.route(/\.css\?/, async (route) => {
    await page.waitForTimeout(600);
    await route.continue();
  });
  await tap('重新加载');
  await sees('选择话题');
  const margin = (room: Element) => getComputedStyle(room).paddingLeft;
  expect(await page.locator('.compose-body').evaluate(margin), 'never bare').not.toBe('0px');
});
