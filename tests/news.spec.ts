import type { Page } from '@playwright/test';
import type { App } from '../src/core/base/app';
import { tellPenalty } from '../standin/operator';
import { expect, test } from './fixture';
import { named } from './layers';
import { lying, open } from './lying';
import { memberNamed } from './members';
import { hearOfAccount, NEWS, readNews } from './news';
import { type Phone, stopClock } from './phone';

const NOON = Date.parse('2026-12-05T12:00:00+08:00');
const atNoon = { native: true, before: (page: Page) => page.clock.install({ time: NOON }) };

test.beforeEach(({ server }) => {
  const started = Date.now();
  server.world.now = () => NOON + Date.now() - started;
});

type Step = (phone: Phone) => Promise<unknown>;

/** What must not be disturbed: how it begins, and how it ends. */
const BUSY: Readonly<Record<string, readonly [begin: Step, end: Step]>> = {
  'somebody who writes': [
    async (phone) => {
      await phone.openChat('阿檀的猫');
      await phone.write('输入消息', '写得很慢');
    },
    (phone) => phone.shell.back(),
  ],
  'a running question': [
    async (phone) => {
      await open(phone, named('挑战答题'));
      await phone.tap('开始挑战');
      await phone.page.locator('.qz-opt').first().waitFor();
      await phone.page.clock.runFor(500);
    },
    async (phone) => {
      await phone.tap('返回');
      await phone.tap('确认退出并结算');
      await phone.sees('本轮已结束');
    },
  ],
  'a test of the personality': [
    async ({ page, tap }) => {
      await page.evaluate(() => window.QNL_SV?.open?.('mbti', { inside: true }));
      await tap(page.locator('[data-mb-mode]').first());
      await tap(page.locator('[data-mb-pick]').first());
      await page.clock.runFor(500);
    },
    (phone) => phone.shell.back(),
  ],
  'a game beneath another screen': [
    async (phone) => {
      const taps = ['.mine-layer [data-mi="diff"]', '.mine-layer [data-mi="rules"]'];
      await open(phone, { name: '扫雷规则', from: '', over: '扫雷', taps });
      await open(phone, named('头像框与称号'));
    },
    async (phone) => {
      for (const beneath of ['扫雷规则', '扫雷', '退出这一局？']) {
        await phone.shell.back();
        await phone.page.clock.runFor(500);
        expect((await lying(phone)).at(-1)).toBe(beneath);
      }
      await phone.tap('退出并作废');
    },
  ],
};

for (const [what, [begin, end]] of Object.entries(BUSY)) {
  test(`what comes by itself waits for ${what}, and is not lost`, async ({ member, server }) => {
    const me = memberNamed(server, '林汐');
    me.birthday = { calendar: 'solar', y: 2001, m: 12, d: 5 };
    // The account brings the birthday, and policies that its member has not read yet.
    const answer = server.faults.hold({ path: '/api/me' });
    const { uid, name } = me;
    const settings = { tutorialDone: true };
    const known = JSON.stringify({ version: 2, chats: [], me: { uid, name }, settings });
    const storage = { 'qnl.v2': known, [`qnl.policyAck.${uid}`]: '' };
    const phone = await member('林汐', { ...atNoon, storage });
    await phone.sees('阿檀的猫');
    await stopClock(phone);
    await begin(phone);
    const before = await lying(phone);
    answer();
    for (const come of Object.values(NEWS)) await come(phone, server);
    await phone.page.clock.runFor(4000);
    expect(await lying(phone)).toEqual(before);
    await end(phone);
    const all = ['生日祝福', '隐私政策与未成年人保护政策已更新', ...Object.keys(NEWS)];
    expect(await readNews(phone)).toEqual(all.sort());
  });
}

test('a notice that still waits when the phone ends the app comes at the next start', async ({
  member,
  server,
}) => {
  const phone = await member('林汐', atNoon);
  const { page } = phone;
  await phone.sees('消息');
  await phone.act('feedback');
  await phone.write('比如：发帖时相册选不了', '写到一半');
  await NEWS.设备风控提醒?.(phone, server);
  await page.clock.runFor(2000);
  expect(await lying(phone)).toEqual(['意见反馈']);
  await phone.leave();
  await page.reload();
  await phone.sees('设备风控提醒');
});

test('a birthday is not forgotten when the line breaks at the start', async ({
  member,
  server,
}) => {
  memberNamed(server, '林汐').birthday = { calendar: 'solar', y: 2001, m: 12, d: 5 };
  const phone = await member('林汐', {
    async before(page) {
      await atNoon.before(page);
      await page.route(/birthday-card\.js/, (route) => route.abort(), { times: 1 });
    },
  });
  await expect(async () => {
    await phone.page.clock.runFor(10_000);
    expect(await lying(phone)).toContain('生日祝福');
  }).toPass();
});

test('a ban is told once, however many requests it ends', async ({ member, server }) => {
  const phone = await member('林汐');
  const { page, sees, tap } = phone;
  await sees('消息');
  const linxi = memberNamed(server, '林汐');
  linxi.banned = true;
  const beRefused = () =>
    page.evaluate(async () => {
      const { API } = (globalThis as unknown as { G: App }).G;
      for (let n = 0; n < 3; n++) {
        await API?.req('/api/posts', { method: 'POST', body: { text: '在吗' } }).catch(() => {});
      }
    });
  const notice = page.locator('.dialog.show', { hasText: '您的账号已被封禁' });
  await beRefused();
  await tap('查看站内邮箱');
  await sees('通知与回复');
  await beRefused();
  tellPenalty(server.world, linxi, 'ban', ['封禁账号']);
  await sees('账号处置已生效：封禁账号');
  await expect(notice).toHaveCount(0);

  linxi.banned = false;
  tellPenalty(server.world, linxi, 'lift', []);
  await expect(page.locator('#tabbar')).toBeAttached();
  linxi.banned = true;
  tellPenalty(server.world, linxi, 'ban', ['封禁账号']);
  await expect(notice).toBeVisible();

  // Where no event tells that it has ended, the account does.
  await tap('我知道了');
  linxi.banned = false;
  await hearOfAccount(phone, server);
  linxi.banned = true;
  await beRefused();
  await expect(notice).toBeVisible();
});
