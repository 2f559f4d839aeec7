import type { Locator, Page } from '@playwright/test';
import { isRecord, listOf, record } from '../src/core/read';
import type { Standin } from '../standin/server';
import { expect, test } from './fixture';
import { memberNamed } from './members';
import type { Phone } from './phone';

/** The journey takes votes until the next noon. */
const IN_SEASON = Date.parse('2026-12-04T10:00:00+08:00');
const onTheWay = {
  before: (page: Page) => page.clock.install({ time: IN_SEASON }),
  storage: { 'qnl.mental.privacyNotice.v1': '1' },
};

const MEMBERS = ['林汐', '阿檀的猫'] as const;
type Name = (typeof MEMBERS)[number];

interface Row {
  path: string;
  /** What must have happened before. */
  prepare?(server: Standin, name: Name): Promise<unknown>;
  open(phone: Phone, server: Standin): Promise<unknown>;
  /** All but the last tap, which is given. */
  begin(phone: Phone): Promise<Locator>;
  /** What is said when it has not arrived, if that is not the usual. */
  failed?: string;
  done: string | RegExp;
  /** Whoever returns learns it by themselves, and does not have to ask for it again. */
  isRecalled?: true;
  /** How often it stands on the server's books. */
  count(server: Standin, name: Name): Promise<number>;
  /** The phone's own books say the same. */
  agrees?(phone: Phone): Promise<unknown>;
}

async function ask(server: Standin, name: Name, path: string) {
  return record(await server.as(name).ask('GET', path));
}

async function travel({ act, sees }: Phone): Promise<void> {
  await sees('消息');
  await act('travel-open');
  await sees('参与路线');
}

async function quietPlace({ act, sees }: Phone): Promise<void> {
  await sees('消息');
  await act('mental-open');
  await sees('楼下的猫认得我了');
}

async function letters({ page, tap, goTo }: Phone): Promise<void> {
  await goTo('我的');
  await tap(page.locator('[data-act=letter-write]'));
}

async function openConsole({ page, tap, write }: Phone, { world }: Standin): Promise<void> {
  await expect(page.locator('#tabbar')).toBeVisible();
  await page.evaluate(() => {
    const { G } = globalThis as unknown as { G: { app: { go(view: string): void } } };
    G.app.go('admin');
  });
  await tap('登录后台');
  await write('管理员口令', world.adminPass);
  await tap('进入');
}

const LETTER = '今晚的风很大，阳台上的衣服都在跳舞，想让谁也听一听。';

const letter: Row = {
  path: '/api/mental/letters',
  open: letters,
  async begin({ page, write }) {
    await write('信的内容', LETTER);
    return page.getByRole('button', { name: '寄出', exact: true });
  },
  done: '信已寄出',
  count: async (server, name) =>
    listOf(record((await ask(server, name, '/api/mental/letters/bundle')).mine).letters, record)
      .length,
};

/** Those with flowers are played where the other rules of flowers are. */
const DEEDS: Readonly<Record<string, Row>> = {
  'a vote for a region': {
    path: '/api/travel/vote',
    async prepare(server, name) {
      await server.as(name).ask('POST', '/api/checkin', {});
      await server.as(name).ask('POST', '/api/travel/claim', { taskId: 'checkin' });
    },
    open: travel,
    async begin({ page }) {
      await page.locator('[data-tv-vote="51"][data-count="1"]').tap();
      return page.getByText('确定投票');
    },
    done: '投票成功，已投 1 票',
    isRecalled: true,
    count: async (server, name) =>
      Number(record((await ask(server, name, '/api/travel/overview')).me).spent),
    agrees: ({ sees }) => sees('今日已投 1'),
  },
  'a heart on a postcard': {
    path: '/api/travel/message/like',
    open: travel,
    begin: async ({ page }) => page.locator('[data-tv-like]').first(),
    done: /泉州的巷子.*赞 4[34]/s,
    isRecalled: true,
    count: async (server, name) =>
      listOf((await ask(server, name, '/api/travel/messages')).list, record).filter(
        ({ liked }) => liked,
      ).length,
  },
  'a postcard': {
    path: '/api/travel/message',
    open: travel,
    async begin({ page, write }) {
      await write('说一句你想去的地方或想见到的场景', '去泉州听一夜的潮');
      return page.getByRole('button', { name: '发布', exact: true });
    },
    done: '留言已发布',
    count: async (server, name) =>
      listOf((await ask(server, name, '/api/travel/messages')).list, record).filter(
        ({ text }) => text === '去泉州听一夜的潮',
      ).length,
  },
  'words for the treehole': {
    path: '/api/mental/treehole',
    open: quietPlace,
    async begin({ page, write }) {
      await write('树洞留言', '雨停了');
      return page.locator('#mdThPost');
    },
    done: '留言已发布',
    count: async (server, name) =>
      listOf((await ask(server, name, '/api/mental/home')).treehole, record).filter(
        ({ text }) => text === '雨停了',
      ).length,
  },
  'a heart in the treehole': {
    path: '/api/mental/treehole/like',
    open: quietPlace,
    begin: async ({ page }) => page.locator('.md-whisper', { hasText: '楼下的猫' }).getByText('赞'),
    // Both members like it.
    done: /赞 3[23]/,
    isRecalled: true,
    count: async (server, name) =>
      listOf((await ask(server, name, '/api/mental/home')).treehole, record).filter(
        ({ liked }) => liked,
      ).length,
  },
  'a letter': letter,
  'a letter by way of an older server': {
    ...letter,
    prepare: async ({ faults }) => faults.fail(404, { path: '/api/mental/letters/bundle' }),
  },
  'an answer to a letter': {
    path: '/api/mental/letters/reply',
    async open(phone) {
      await letters(phone);
      await phone.tap(phone.page.locator('[data-md-letter-tab=inbox]'));
    },
    async begin({ page, write }) {
      const field = page.getByLabel('回复', { exact: true });
      if (!(await field.isVisible())) await page.locator('.md-letter').getByText('回复').tap();
      await write('回复', '我这边的也在跳。');
      return page.getByText('发送回复');
    },
    done: '已回复',
    isRecalled: true,
    count: async (server, name) =>
      listOf(
        record((await ask(server, name, '/api/mental/letters/bundle')).inbox).letters,
        record,
      ).filter(({ reply }) => isRecord(reply)).length,
  },
  'a warning': {
    path: '/api/admin/action',
    open: openConsole,
    async begin({ page, tap }) {
      await tap(page.locator('[data-act="admin-tab"][data-id="users"]'));
      await tap(page.locator('.adm-user', { hasText: '三更灯火' }).getByText('处置'));
      return page.locator('.sheet.show').getByText('警告并记录');
    },
    done: '已处理',
    count: async (server) => memberNamed(server, '三更灯火').punishments.length,
  },
  'a warning to a minor': {
    path: '/api/admin/minor/action',
    prepare: async (server) => Object.assign(memberNamed(server, '鹿鸣').minor, { on: true }),
    open: openConsole,
    async begin({ page, tap }) {
      await tap(page.locator('[data-act="admin-tab"][data-id="minorZone"]'));
      await tap(page.locator('.adm-user', { hasText: '鹿鸣' }).getByText('警告'));
      return page.locator('.dialog.show').getByText('确认警告');
    },
    done: '已向账号发出警告。',
    count: async (server) => memberNamed(server, '鹿鸣').punishments.length,
  },
  'more words for the talk': {
    path: '/api/ai/buy-extra',
    async open({ page, tap, write, goTo }) {
      await goTo('消息');
      await tap(page.locator('.zhige-entry'));
      await tap('去小屋聊聊');
      const name = page.getByPlaceholder('输入一个称呼，最多 8 个字');
      const talk = page.getByLabel('和芷歌说点什么');
      await expect(name.or(talk)).toBeVisible();
      if (await name.isVisible()) {
        await write('输入一个称呼，最多 8 个字', '阿汐');
        await tap('写好了，进小屋');
      }
      if (await page.getByText('关闭', { exact: true }).isVisible()) await tap('关闭');
    },
    async begin({ page, act }) {
      await act('zhiri-chat-buy');
      return page.locator('.dialog.show').getByText('确认购买');
    },
    done: '已经加了 15 次，今天有效',
    isRecalled: true,
    count: async (server, name) =>
      Number(record((await ask(server, name, '/api/ai/status')).extra).purchasedToday),
    async agrees({ act, page }) {
      await act('zhiri-coins');
      await expect(page.locator('.zhiri-coin-hero b')).toHaveText('🪙 90');
    },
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
};

test.beforeEach(({ server }) => {
  const started = Date.now();
  server.world.now = () => IN_SEASON + Date.now() - started;
});

/** Numbers and headings of a page may hold the same words. */
const tells = ({ page }: Phone, words: string | RegExp) =>
  expect(
    page
      .locator('.toast, .dialog, .md-whisper, .md-letter, .tv-postcard, button:disabled')
      .filter({ hasText: words })
      .last(),
  ).toBeVisible();

/** Faster than any answer. */
const tapThrice = (control: Locator): Promise<void> =>
  control.evaluate((button: HTMLElement) => {
    for (let i = 0; i < 3; i++) button.click();
  });

for (const [deed, row] of Object.entries(DEEDS)) {
  const where = { path: row.path, method: 'POST', times: 1 };

  test(`${deed} counts once, and is told as it is`, async ({ member, server, faults }) => {
    const [name, other] = MEMBERS;
    for (const one of MEMBERS) await row.prepare?.(server, one);
    const phone = await member(name, onTheWay);
    const before = await row.count(server, name);
    await row.open(phone, server);
    faults.cut(where);
    await tapThrice(await row.begin(phone));
    await tells(phone, row.failed ?? '网络连接失败，请检查网络后重试');
    expect(await row.count(server, name)).toBe(before);

    faults.loseReply(where);
    await tapThrice(await row.begin(phone));
    await tells(phone, row.done);
    expect(await row.count(server, name)).toBe(before + 1);
    await row.agrees?.(phone);

    // The phone ends the app while the answer is on its way.
    const second = await member(other, onTheWay);
    const former = await row.count(server, other);
    await row.open(second, server);
    faults.keepReply(where);
    await (await row.begin(second)).tap();
    await expect.poll(() => row.count(server, other)).toBe(former + 1);
    await second.page.reload();
    await row.open(second, server);
    if (!row.isRecalled) await (await row.begin(second)).tap();
    await tells(second, row.done);
    expect(await row.count(server, other)).toBe(former + 1);
    await row.agrees?.(second);
  });
}
