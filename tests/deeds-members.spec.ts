import type { Standin } from '../standin/server';
import { inSeason, type Name, onTop, play } from './deeds';
import { expect, test } from './fixture';
import { memberNamed } from './members';
import type { Phone } from './phone';

/** Both members are their friends, and do all this to them. */
const FRIEND = '砚秋';
const TODAY = { calendar: 'solar', y: 2000, m: 12, d: 4 } as const;

async function flowers({ page, tap, goTo }: Phone): Promise<void> {
  await goTo('我的');
  await tap(page.getByRole('button', { name: '小花赞赏' }));
}

async function birthdays({ page, tap, goTo }: Phone): Promise<void> {
  await goTo('我的');
  await tap(page.getByRole('button', { name: '生日系统' }));
  await tap('生日专区');
}

const gift = ({ page }: Phone) => page.locator('.fl-friend', { hasText: FRIEND }).getByText('送花');
const tip = ({ page }: Phone) =>
  page.locator('.post', { hasText: '收官那晚的月亮' }).getByLabel('送小花');
const paidFor = (server: Standin, name: Name, what: string): number =>
  memberNamed(server, name).flowerLog.filter(({ reason }) => reason.startsWith(what)).length;

play({
  'a check-in': {
    path: '/api/checkin',
    open: ({ goTo }) => goTo('社区'),
    begin: async ({ page }) => page.locator('.checkin-bar button'),
    done: '已签到',
    isRecalled: true,
    count: (server, name) => memberNamed(server, name).checkins.length,
  },
  'the flower of a task': {
    path: '/api/flowers/claim',
    prepare: (server, name) => server.as(name).ask('POST', '/api/checkin', {}),
    open: flowers,
    begin: async ({ page }) =>
      page.locator('.fl-task', { hasText: '签到' }).getByText('领取', { exact: true }),
    failed: '领取失败，请检查网络后重试',
    done: '已领取',
    isRecalled: true,
    count: (server, name) => memberNamed(server, name).claimed.length,
  },
  'flowers for a post': {
    path: '/api/flowers/tip',
    open: ({ goTo }) => goTo('社区'),
    async begin(phone) {
      await phone.tap(tip(phone));
      return onTop(phone, '投 2 朵小花');
    },
    failed: '送花失败，请检查网络后重试',
    done: '已投 2 朵小花，送出后不可撤销',
    async returns(phone) {
      await phone.tap(tip(phone));
      await phone.sees('你已经给这条帖子送过小花了，不能重复投');
    },
    count: (server, name) => paidFor(server, name, '赞赏'),
  },
  'flowers for a friend': {
    path: '/api/flowers/gift',
    open: flowers,
    async begin(phone) {
      await phone.tap(gift(phone));
      return onTop(phone, '赠送 2 朵小花');
    },
    done: '已赠送 2 朵小花，送出后不可撤销',
    async returns(phone) {
      await phone.tap(gift(phone));
      await phone.sees('已赠送 2 朵小花，送出后不可撤销');
    },
    count: (server, name) => paidFor(server, name, '送给'),
  },
  'a birthday wish': {
    path: '/api/birthday-zone/wish',
    prepare: async (server) => Object.assign(memberNamed(server, FRIEND), { birthday: TODAY }),
    open: birthdays,
    async begin({ page, tap }) {
      const person = page.locator('.bz-person', { hasText: FRIEND });
      if (!(await page.getByText('送出祝福').isVisible())) await tap(person.getByText('送祝福'));
      await tap('慢一点');
      return page.getByText('送出祝福');
    },
    done: '祝福已送达 🎂',
    returns: ({ sees }) => sees('已送祝福'),
    count: (server, name) =>
      memberNamed(server, FRIEND).wishes.filter(({ fromUid }) => fromUid === server.as(name).uid)
        .length,
  },
  "a letter to next year's self": {
    path: '/api/birthday/capsule',
    prepare: async (server, name) => Object.assign(memberNamed(server, name), { birthday: TODAY }),
    async open(phone) {
      const { page } = phone;
      await page.addLocatorHandler(page.getByText('开心收下'), (thanks) => thanks.tap());
      await birthdays(phone);
    },
    async begin(phone) {
      await phone.write('写给明年的自己', '明年的今天，记得去看一次真的海。');
      await phone.tap('封存这句话');
      return onTop(phone, '确定保存');
    },
    done: '时间胶囊已封存，明年生日当天会提醒你回来打开',
    returns: ({ sees }) => sees('下一次生日当天可以打开'),
    count: (server, name) => Number(memberNamed(server, name).capsule !== null),
  },
  'a group': {
    path: '/api/chats/group',
    async open({ tap }) {
      await tap('发起新的会话');
      await tap('发起群聊');
    },
    async begin({ page, tap, write }) {
      await write('例如：冬日特典讨论组', '夜航');
      const friend = page.getByRole('checkbox', { name: FRIEND });
      if (!(await friend.isChecked())) await tap(friend);
      return page.getByText('创建', { exact: true });
    },
    done: '群聊已创建',
    count: ({ world, as }, name) =>
      [...world.chats.values()].filter(
        (chat) => chat.name === '夜航' && chat.owner === as(name).uid,
      ).length,
  },
  "a friend's invitation code": {
    path: '/api/invite/submit',
    async prepare(server, name) {
      memberNamed(server, FRIEND).inviteCode = 'YANQIU';
      memberNamed(server, name).joined = server.world.now();
    },
    open: ({ goTo }) => goTo('福利'),
    async begin({ page, write }) {
      await write('新账号填写邀请码', 'yanqiu');
      return page.getByText('提交审核');
    },
    done: '已提交，等待管理员审核',
    returns: ({ sees }) => sees(`已绑定邀请人：${FRIEND} · 状态：待审核`),
    count: (server, name) => Number(memberNamed(server, name).invitedBy !== null),
  },
  'an award by mail': {
    path: '/api/mails/claim',
    async open({ page, tap }) {
      await tap('邮箱');
      await tap(page.locator('.mail-item').filter({ hasText: '澄音季签到礼' }));
    },
    begin: async ({ page }) => page.getByText('收下奖励'),
    failed: '领取失败，请检查网络后重试',
    done: /奖励已收下|已收下/,
    isRecalled: true,
    count: async (server, name) =>
      memberNamed(server, name).mails.filter(({ comp }) => comp?.claimed).length,
  },
  'a new face': {
    path: '/api/profile',
    async open({ page, tap, goTo }) {
      await goTo('我的');
      await tap(page.locator('.hero-edit'));
    },
    async begin({ page, tap, choose }) {
      await tap(page.locator('.ed-camera'));
      await choose('从相册选择', 'i_shore.jpg');
      return page.getByText('使用这张');
    },
    done: '头像已更新',
    returns: ({ sees }) => sees(/更换头像 . 次，已换 1 次/),
    count: (server, name) => memberNamed(server, name).newAvatar.length,
  },
  "a guardian's new PIN": {
    path: '/api/minor/pwd',
    prepare: async (server, name) =>
      Object.assign(memberNamed(server, name).minor, { on: true, pwd: '135790' }),
    async open({ page, tap, goTo }) {
      await goTo('我的');
      await tap(page.locator('[data-act="settings"]').first());
      await tap(page.locator('[data-act="minor-zone"]:not(#minorBar)'));
    },
    async begin(phone) {
      const save = onTop(phone, '保存新密码');
      if (!(await save.isVisible())) await phone.tap('更换保护密码');
      await phone.write('原密码', '135790');
      await phone.write('新的 6 位数字', '246801');
      return save;
    },
    failed: '网络异常，请检查网络后重试',
    unheard: '不确定保护密码是否已经更新，请稍后再试',
    done: '保护密码已更新',
    count: (server, name) => Number(memberNamed(server, name).minor.pwd === '246801'),
  },
});

test('a gift is paid once, also over midnight, and is not taken for another', async ({
  member,
  server,
  faults,
}) => {
  const before = Date.parse('2026-12-04T23:50:00+08:00');
  const started = Date.now();
  server.world.now = () => before + Date.now() - started;
  const phone = await member('林汐', {
    before: (page) => page.clock.install({ time: before }),
  });
  await flowers(phone);
  const give = async (count: number) => {
    await phone.tap(gift(phone));
    await phone.tap(onTop(phone, `赠送 ${count} 朵小花`));
  };
  const where = { path: '/api/flowers/gift', method: 'POST', times: 1 };
  // One comes from another phone, and this one's two never leave.
  faults.cut(where);
  await give(2);
  await phone.sees('网络连接失败，请检查网络后重试');
  const { uid: toUid } = server.as(FRIEND);
  await server.as('林汐').ask('POST', '/api/flowers/gift', { toUid, amount: 1, clientId: 'other' });
  await give(2);
  await phone.sees('已赠送 2 朵小花，送出后不可撤销');
  expect(memberNamed(server, '林汐').flowerLog.filter(({ delta }) => delta === -2)).toHaveLength(1);

  faults.keepReply(where);
  await give(1);
  await expect.poll(() => paidFor(server, '林汐', '送给')).toBe(3);
  server.world.now = () => before + 900_000 + Date.now() - started;
  await phone.page.clock.fastForward(900_000);
  await phone.sees('已赠送 1 朵小花，送出后不可撤销');
  expect(await paidFor(server, '林汐', '送给')).toBe(3);

  // Both phones give one, and this one hears no answer.
  faults.keepReply(where);
  await give(1);
  await expect.poll(() => paidFor(server, '林汐', '送给')).toBe(4);
  await server.as('林汐').ask('POST', '/api/flowers/gift', { toUid, amount: 1, clientId: 'both' });
  await phone.page.clock.fastForward(26_000);
  await expect(phone.page.locator('.toast')).toHaveText('已赠送 1 朵小花，送出后不可撤销');
});

test('a gift that is tried again is paid once, however late it arrives, and another is another', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐', inSeason);
  await flowers(phone);
  const giveOne = async () => {
    await phone.tap(gift(phone));
    await phone.tap(onTop(phone, '赠送 1 朵小花'));
  };
  const path = '/api/flowers/gift';
  const isGiven = () => phone.page.waitForResponse(`**${path}`).then((reply) => reply.finished());

  const arrive = faults.hold({ path, times: 1 });
  const sent = phone.page.waitForRequest(`**${path}`);
  await giveOne();
  await sent;
  await phone.page.clock.fastForward(26_000);
  await phone.sees('请求超时，请检查网络后重试');
  await Promise.all([isGiven(), giveOne()]);
  arrive();
  await Promise.all([isGiven(), giveOne()]);
  expect(await paidFor(server, '林汐', '送给')).toBe(2);

  // The wallet cannot be read, so that nobody can tell what has become of the next one.
  const comeBack = faults.fail(500, { path: '/api/flowers', method: 'GET' });
  faults.loseReply({ path, times: 1 });
  await giveOne();
  await phone.sees('不确定是否已经送出，请稍后再试');
  await phone.page.reload();
  await flowers(phone);
  await Promise.all([isGiven(), giveOne()]);
  expect(await paidFor(server, '林汐', '送给')).toBe(3);
  comeBack();
  await Promise.all([isGiven(), giveOne()]);
  expect(await paidFor(server, '林汐', '送给')).toBe(4);

  // Nobody can tell today, and the next day another one is meant.
  await phone.tap(gift(phone));
  const one = onTop(phone, '赠送 1 朵小花');
  await expect(one).toBeVisible();
  const tell = faults.fail(500, { path: '/api/flowers', method: 'GET' });
  faults.loseReply({ path, times: 1 });
  await one.tap();
  await phone.sees('不确定是否已经送出，请稍后再试');
  tell();
  const { now } = server.world;
  const tomorrow = 15 * 3_600_000;
  server.world.now = () => now() + tomorrow;
  await phone.page.clock.fastForward(tomorrow);
  await Promise.all([isGiven(), giveOne()]);
  expect(await paidFor(server, '林汐', '送给')).toBe(6);
});
