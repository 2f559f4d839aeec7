import type { Page } from '@playwright/test';
import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import { lying } from './lying';
import { memberNamed, signIn } from './members';
import { type Phone, stopClock } from './phone';

/** Her day and its runs end at midnight, which no test may meet on its way. */
const NOON = Date.parse('2026-12-05T12:00:00+08:00');
const atNoon = { native: true, before: (page: Page) => page.clock.install({ time: NOON }) };

test.beforeEach(({ server }) => {
  const started = Date.now();
  server.world.now = () => NOON + Date.now() - started;
});

const top = async (phone: Phone) => (await lying(phone)).at(-1) ?? 'nothing';

const openPost = ({ page }: Phone, id: string) =>
  page.evaluate((post) => window.QNL_OPEN_POST?.(post), id);

test('what a link opens is seen, and costs nobody a question that is running', async ({
  member,
  server,
}) => {
  const id = await server.as('阿檀的猫').post('退潮以后见');
  const phone = await member('林汐', atNoon);
  const { page, sees, tap } = phone;
  await sees('消息');
  await phone.act('quiz-open');
  await sees('开始挑战');
  await tap('返回');
  await phone.act('mental-open');
  await expect.poll(() => top(phone)).toBe('关注心理健康');
  await page.evaluate(() => window.QNL_OPEN_QUIZ?.('qinv_Ab345678'));
  await expect.poll(() => top(phone)).toBe('邀请没有成功');

  await tap('知道了');
  await tap('开始挑战');
  await sees('第 1 题');
  await openPost(phone, id);
  await sees('正在进行的这一轮答题会按错误结算。');
  await tap('留在这里');
  await expect.poll(() => top(phone)).toBe('挑战答题');
  await openPost(phone, id);
  await tap('离开');
  await expect.poll(() => top(phone)).toBe('nothing');
  await tap(page.getByText('退潮以后见'));

  await page.evaluate(() => window.QNL_SV?.open?.('listen'));
  await tap(page.locator('#svChatEntry'));
  await phone.write('说点什么，大家都在听…', '写到一半');
  await openPost(phone, id);
  await expect.poll(() => top(phone)).toBe('nothing');
  await page.evaluate(() => window.QNL_SV?.open?.('listen'));
  await tap(page.locator('#svChatEntry'));
  await expect(page.locator('#svChatPageInput')).toHaveValue('写到一半');
});

test('what comes by itself waits for words and questions, and is not lost', async ({
  member,
  server,
}) => {
  const phone = await member('林汐', atNoon);
  const { page, sees, tap } = phone;
  const lookAway = async () => {
    await phone.leave();
    await page.clock.runFor(3000);
    await phone.comeBack();
    await phone.catchesUp();
    await page.clock.runFor(3000);
  };
  await sees('消息');
  await phone.act('feedback');
  await phone.write('比如：发帖时相册选不了', '写到一半');
  await phone.shell.answer('readClipboard', '一起来 qinv_Ab345678');
  await lookAway();
  expect(await top(phone)).toBe('意见反馈');
  await expect(page.locator('.dialog-input')).toHaveValue('写到一半');
  await tap('提交');
  await expect.poll(() => top(phone)).toBe('邀请没有成功');

  await tap('知道了');
  await tap('开始挑战');
  await sees('第 1 题');
  server.world.release = { ...server.world.release, version: '1.3.0' };
  await lookAway();
  expect(await top(phone)).toBe('挑战答题');
  await tap('返回');
  await tap('确认退出并结算');
  await sees('本轮已结束');
  await lookAway();
  await sees('发现新版本 v1.3.0');
});

test('whoever writes for a long time reads of changed policies afterwards', async ({
  member,
  server,
}) => {
  const phone = await member('林汐', atNoon);
  const { page } = phone;
  await phone.openChat('阿檀的猫');
  await phone.write('输入消息', '写得很慢');
  await page.evaluate((uid) => {
    localStorage.removeItem(`qnl.policyAck.${uid}`);
    (globalThis as unknown as { G: { app: { policyNotice(): void } } }).G.app.policyNotice();
  }, memberNamed(server, '林汐').uid);
  await page.clock.runFor(20_000);
  expect(await top(phone)).toBe('nothing');
  await phone.shell.back();
  await page.clock.runFor(1000);
  expect(await top(phone)).toBe('隐私政策与未成年人保护政策已更新');
});

test('what is no longer true when its turn comes stays away', async ({
  member,
  visitor,
  server,
}) => {
  const phone = await member('林汐', atNoon);
  const { page } = phone;
  const limitPosts = async (until: number) => {
    memberNamed(server, '林汐').postBlockUntil = until;
    const answer = page.waitForResponse(/\/api\/me$/);
    server.push('林汐', { type: 'meRefresh' });
    await answer;
    await phone.catchesUp();
  };
  await phone.sees('消息');
  await phone.act('feedback');
  await phone.write('比如：发帖时相册选不了', '写到一半');
  await limitPosts(NOON + 3_600_000);
  await limitPosts(0);
  await phone.shell.back();
  await page.clock.runFor(3000);
  expect(await top(phone)).toBe('nothing');

  // The quiz for which somebody has signed in waits until they have read the policies.
  const guest = await visitor(atNoon);
  await guest.sees('注册');
  await guest.page.evaluate(() => window.QNL_OPEN_QUIZ?.('qinv_Ab345678'));
  await guest.tap('去登录');
  await signIn(guest, '382104', 'chaoxin26');
  await guest.sees('隐私政策与未成年人保护政策已更新');
  server.push('林汐', { type: 'kick', kind: 'session' });
  await guest.tap('重新登录');
  await guest.page.clock.runFor(3000);
  expect(await top(guest)).toBe('nothing');
});

/** What is said in passing, while it stands over none of these. */
const saidBeside = ({ page }: Phone, selector: string) =>
  page.locator('.toast').evaluate((line, wanted) => {
    const { top, bottom } = line.getBoundingClientRect();
    const covered = [...document.querySelectorAll(wanted)].find((one) => {
      const place = one.getBoundingClientRect();
      return place.height > 0 && place.top < bottom && place.bottom > top;
    });
    return covered ? `covers ${covered.className}` : line.textContent;
  }, selector);

test('what is said in passing covers no board, nor what comes to lie under it, and leaves nothing behind', async ({
  member,
}) => {
  const phone = await member('林汐', atNoon);
  const { page } = phone;
  const { clock } = page;
  await page.setViewportSize({ width: 360, height: 640 });
  await phone.sees('消息');
  await page.evaluate(() => (globalThis as unknown as { G: App }).G.Chess?.open?.());
  await phone.tap(page.locator('.ch-layer [data-d]').first());
  await expect(page.locator('.ch-layer .bd-board')).toBeInViewport();
  await stopClock(phone);
  const words = '这步棋走不了';
  await page.evaluate((said) => (globalThis as unknown as { G: App }).G.toast?.(said), words);
  expect(await saidBeside(phone, '.ch-layer .bd-board')).toBe(words);
  await phone.tap('认输');
  await clock.runFor(600);
  expect(await saidBeside(phone, '.bd-modal button')).toBe(words);
  await clock.runFor(2000);
  await expect(page.locator('.toast')).toBeEmpty();
});

test('the way to send a long message again is not covered by the line that speaks of it', async ({
  member,
  faults,
}) => {
  const phone = await member('林汐', atNoon);
  const { page } = phone;
  await page.setViewportSize({ width: 360, height: 640 });
  await phone.openChat('阿檀的猫');
  faults.fail(500, { path: '/api/chats', method: 'POST' });
  await stopClock(phone);
  await phone.say('潮水退下去以后，'.repeat(40));
  await expect(async () => {
    await page.clock.runFor(200);
    await expect(page.locator('.retry')).toBeAttached({ timeout: 500 });
  }).toPass();
  // Its words return to the field, which grows and lifts the row.
  await page.clock.runFor(600);
  expect(await saidBeside(phone, '.retry')).toBe('消息未发出，点“重试”可再发一次');
});

test('whoever was writing goes on in the same place when a screen has come and gone', async ({
  member,
}) => {
  const phone = await member('林汐', { native: true });
  const { page } = phone;
  await phone.openChat('阿檀的猫');
  await phone.write('输入消息', '写一半');
  for (const _ of '一半') await page.keyboard.press('ArrowLeft');
  await page.evaluate(() => window.QNL_SV?.open?.('listen'));
  await phone.sees('全服一起听');
  await page.evaluate(() => window.QNL_SV?.close?.());
  await page.keyboard.type('到');
  await expect(page.locator('#chatInput')).toHaveText('写到一半');
});
