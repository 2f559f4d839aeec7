import type { Page } from '@playwright/test';
import { expect, test } from './fixture';
import type { Phone } from './phone';

/** Her day and its runs end at midnight, which no test may meet on its way. */
const NOON = Date.parse('2026-12-05T12:00:00+08:00');
const atNoon = { native: true, before: (page: Page) => page.clock.install({ time: NOON }) };

test.beforeEach(({ server }) => {
  const started = Date.now();
  server.world.now = () => NOON + Date.now() - started;
});

/** What a finger in the middle of the screen would touch lies in this. */
const touches = ({ page }: Phone, selector: string) =>
  page.evaluate(
    (wanted) =>
      document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest(wanted) !== null,
    selector,
  );

test('an invitation opened beside another layer is seen', async ({ member }) => {
  const phone = await member('林汐', atNoon);
  await phone.sees('消息');
  await phone.act('quiz-open');
  await phone.sees('开始挑战');
  await phone.tap('返回');
  await phone.act('mental-open');
  await phone.sees('关注心理健康');
  await phone.page.evaluate(() => window.QNL_OPEN_QUIZ?.('qinv_Ab345678'));
  await expect.poll(() => touches(phone, '#qzLayer')).toBe(true);
});

test('clipboard', async ({ member }) => {
  const phone = await member('林汐', atNoon);
  const { page } = phone;
  await phone.sees('消息');
  await phone.act('feedback');
  await phone.write('比如：发帖时相册选不了', '写到一半');
  await phone.shell.answer('readClipboard', 'qinv_Ab345678');
  await phone.leave();
  await page.clock.fastForward(3000);
  await phone.comeBack();
  await page.clock.runFor(3000);
  await expect(page.locator('.dialog-input')).toHaveValue('写到一半');
});

test('post link', async ({ member, server }) => {
  const id = await server.as('阿檀的猫').post('退潮以后见');
  const phone = await member('林汐', atNoon);
  await phone.sees('消息');
  await phone.act('mental-open');
  await phone.sees('关注心理健康');
  await phone.page.evaluate((post) => window.QNL_OPEN_POST?.(post), id);
  await phone.sees('退潮以后见');
  await expect.poll(() => touches(phone, '#stage')).toBe(true);
});

test('update over a question', async ({ member, server }) => {
  const phone = await member('林汐', atNoon);
  await phone.sees('消息');
  await phone.act('quiz-open');
  await phone.tap('开始挑战');
  await phone.sees('第 1 题');
  server.world.release = { ...server.world.release, version: '1.3.0' };
  const answered = phone.page.waitForResponse(/api\/version/);
  await phone.comeBack();
  await (await answered).finished();
  await phone.catchesUp();
  expect(await touches(phone, '#qzLayer')).toBe(true);
});
