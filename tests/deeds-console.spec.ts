import { isRecord } from '../src/core/base/read';
import { decide } from '../standin/operator';
import type { Standin } from '../standin/server';
import { inSeason, type Name, onTop, play } from './deeds';
import { expect, test } from './fixture';
import { memberNamed } from './members';
import type { Phone } from './phone';

/** Opens a tab of the operators' console. */
const consoleAt =
  (tab: string) =>
  async ({ page, tap, write }: Phone, { world }: Standin): Promise<void> => {
    await expect(page.locator('#tabbar')).toBeVisible();
    await page.evaluate(() => {
      const { G } = globalThis as unknown as { G: { app: { go(view: string): void } } };
      G.app.go('admin');
    });
    await tap('登录后台');
    await write('管理员口令', world.adminPass);
    await tap('进入');
    await tap(page.locator(`[data-act="admin-tab"][data-id="${tab}"]`));
  };

/** Whoever is concerned gets a mail, and another one if it happens again. */
const mails = ({ world }: Standin, title: string): number =>
  [...world.members.values()]
    .flatMap((member) => member.mails)
    .filter((mail) => mail.title.startsWith(title)).length;

/** Each operator decides about another one. */
const MINORS: Readonly<Record<Name, string>> = { 林汐: '鹿鸣', 阿檀的猫: '半盏茶' };
const PIN = { on: true, pwd: '246810' };

const about = { target: '三更灯火', content: '刷刷刷', reason: '广告引流' };
const confirm = ({ page }: Phone) => page.locator('.dialog.show .dlg-ok');

play({
  'a warning': {
    path: '/api/admin/action',
    open: consoleAt('users'),
    async begin(phone) {
      await phone.tap(phone.page.locator('.adm-user', { hasText: '三更灯火' }).getByText('处置'));
      return onTop(phone, '警告并记录');
    },
    done: '已处理',
    count: (server) => mails(server, '处罚通知'),
  },
  'a decision about a report': {
    path: '/api/admin/action',
    prepare: ({ as }, name) =>
      as('砚秋').ask('POST', '/api/reports', { ...about, kind: 'comment', targetId: name }),
    open: consoleAt('reports'),
    begin: async ({ page }) => page.getByText('忽略', { exact: true }).first(),
    done: '已处理',
    returns: ({ page }) => expect(page.getByText('处理结果')).toHaveCount(2),
    count: (server) => mails(server, '举报处理结果'),
  },
  'an appeal that is granted': {
    path: '/api/admin/minor/action',
    async prepare(server, name) {
      const { uid } = memberNamed(server, MINORS[name]);
      decide(server.world, 'mute7', { uid });
      const appeal = { type: 'mute', reason: '海报是官方发的，我只是转发。' };
      await server.as(MINORS[name]).ask('POST', '/api/security/appeal', appeal);
    },
    open: consoleAt('reports'),
    async begin(phone) {
      await phone.tap(phone.page.getByText('处置', { exact: true }).first());
      return onTop(phone, '申诉通过，解除限制');
    },
    done: '已处理',
    returns: ({ page }) => expect(page.getByText('处理结果')).toHaveCount(2),
    count: (server) => mails(server, '申诉已通过'),
  },
  'a decision about a report from the radio': {
    path: '/api/admin/action',
    prepare: ({ as }, name) =>
      as('砚秋').ask('POST', '/api/listen/report', { ...about, kind: 'message', targetId: name }),
    open: consoleAt('listen'),
    begin: async ({ page }) => page.getByText('删除+限权').first(),
    done: '已删除，并限制发布者权限 7 天',
    returns: ({ page }) => expect(page.getByText('处理结果')).toHaveCount(2),
    count: ({ world }) =>
      world.radio.reports.filter((report) => isRecord(report) && report.status === 'done').length,
  },
  'a song that is put into the radio': {
    path: '/api/admin/action',
    open: consoleAt('listen'),
    async begin({ page, write }) {
      await write('歌曲名称，如 清晨的练习曲', '清晨的练习曲');
      await write('本站音频路径，如 sv-bgm-classic-1.mp3', 'sv-bgm-classic-1.mp3');
      return page.getByText('加入队列', { exact: true });
    },
    done: '已加入全服播放队列',
    count: ({ world }) => world.radio.queue.length,
  },
  'a song that is taken out of the radio': {
    path: '/api/admin/action',
    open: consoleAt('listen'),
    begin: async ({ page }) => page.locator('.adm-track').first().getByText('删除'),
    done: '已从全服播放队列删除',
    returns: ({ sees }) => sees('当前播放队列 · 3 首'),
    count: ({ world }) => -world.radio.queue.length,
  },
  'a warning to a minor': {
    path: '/api/admin/minor/action',
    prepare: async (server) => Object.assign(memberNamed(server, '鹿鸣').minor, PIN),
    open: consoleAt('minorZone'),
    async begin(phone) {
      await phone.tap(phone.page.locator('.adm-user', { hasText: '鹿鸣' }).getByText('警告'));
      return confirm(phone);
    },
    done: '已向账号发出警告。',
    count: (server) => mails(server, '处罚通知'),
  },
  'forced protection': {
    path: '/api/admin/minor/force',
    prepare: async (server, name) => Object.assign(memberNamed(server, MINORS[name]).minor, PIN),
    open: consoleAt('minorZone'),
    async begin(phone) {
      await phone.tap(phone.page.getByText('强制开启', { exact: true }).first());
      return confirm(phone);
    },
    done: '本次共管控 1 个账号',
    returns: ({ page }) => expect(page.getByText('解除平台强制')).toHaveCount(2),
    count: (server) => mails(server, '已开启未成年人保护'),
  },
  'an answer to an appeal against it': {
    path: '/api/admin/minor/appeal',
    async prepare(server, name) {
      Object.assign(memberNamed(server, MINORS[name]).minor, { on: true, forced: true });
      const text = '我今年二十三岁，已经工作了。';
      await server.as(MINORS[name]).ask('POST', '/api/minor/appeal', { text });
    },
    open: consoleAt('minorZone'),
    async begin(phone) {
      await phone.tap(phone.page.getByText('维持强制', { exact: true }).first());
      return confirm(phone);
    },
    done: '申诉已驳回，继续维持强制',
    returns: ({ sees }) => sees('暂无待复核的强制申诉'),
    count: (server) => mails(server, '未成年人保护申诉结果'),
  },
  'a new PIN for a guardian': {
    path: '/api/admin/action',
    async prepare(server, name) {
      const child = memberNamed(server, MINORS[name]);
      child.securityEmail = 'parent@example.com';
      Object.assign(child.minor, PIN);
    },
    open: consoleAt('minor'),
    async begin(phone) {
      const { page, tap, write } = phone;
      if (await confirm(phone).isVisible()) return confirm(phone);
      await tap(page.getByText('重置保护密码', { exact: true }).first());
      await write('输入该账号绑定的安全邮箱', 'parent@example.com');
      await tap('生成验证码');
      const mail = await page.getByText(/验证码是 \d{6}/).textContent();
      await write('输入 6 位验证码', mail?.match(/\d{6}/)?.[0] ?? '');
      return confirm(phone);
    },
    done: '已同时写入该账号的站内邮箱',
    returns: ({ sees }) => sees('目前没有开启未成年人模式的账号'),
    count: (server) => mails(server, '未成年人保护密码已重置'),
  },
});

test('what others do to an account is no penalty that never arrived', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐', inSeason);
  const banned = memberNamed(server, '三更灯火');
  await consoleAt('users')(phone, server);
  const ban = async () => {
    const account = phone.page.locator('.adm-user', { hasText: banned.name });
    await phone.tap(account.getByText('处置'));
    await phone.tap(onTop(phone, '封禁账号'));
  };
  faults.cut({ path: '/api/admin/action', times: 1 });
  await ban();
  await phone.sees('网络连接失败，请检查网络后重试');
  decide(server.world, 'mute7', { uid: banned.uid });
  banned.photo = '';
  await ban();
  await expect.poll(() => banned.banned).toBe(true);
});
