import type { Locator } from '@playwright/test';
import { isRecord, listOf, record } from '../src/core/base/read';
import { ask, type Deed, inSeason, onTop, play } from './deeds';
import { expect, test } from './fixture';
import { memberNamed, signIn } from './members';
import type { Phone } from './phone';

async function travel({ act, sees }: Phone): Promise<void> {
  await sees('消息');
  await act('travel-open');
  await sees('参与路线');
}

async function castVote({ page }: Phone): Promise<Locator> {
  await page.locator('[data-tv-vote="51"][data-count="1"]').tap();
  return page.getByText('确定投票');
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

async function radio({ page, tap, goTo }: Phone): Promise<void> {
  await goTo('社区');
  await tap(page.locator('[data-sv="listen"]'));
}

const LETTER = '今晚的风很大，阳台上的衣服都在跳舞，想让谁也听一听。';

const letter: Deed = {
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

/** Those of the quiz, whose time runs on, are played with its other rules. */
const DEEDS: Readonly<Record<string, Deed>> = {
  'a vote for a region': {
    path: '/api/travel/vote',
    async prepare(server, name) {
      await server.as(name).ask('POST', '/api/checkin', {});
      await server.as(name).ask('POST', '/api/travel/claim', { taskId: 'checkin' });
    },
    open: travel,
    begin: castVote,
    done: '投票成功，已投 1 票',
    isRecalled: true,
    count: async (server, name) =>
      Number(record((await ask(server, name, '/api/travel/overview')).me).spent),
    agrees: ({ sees }) => sees('今日已投 1'),
  },
  'the votes of a task': {
    path: '/api/travel/claim',
    prepare: (server, name) => server.as(name).ask('POST', '/api/checkin', {}),
    open: travel,
    begin: async ({ page }) => page.locator('[data-tv-claim="checkin"]'),
    done: '领取成功，+2 票',
    returns: ({ page }) => expect(page.locator('.tv-task.claimed')).toContainText('每日签到'),
    count: async (server, name) =>
      Number(record((await ask(server, name, '/api/travel/overview')).me).earned) / 2,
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
  'a report from the treehole': {
    path: '/api/reports',
    open: quietPlace,
    async begin({ page, tap }) {
      await tap(page.locator('.md-whisper', { hasText: '楼下的猫' }).getByText('举报'));
      await tap(page.getByRole('radio', { name: '广告引流' }));
      return page.getByText('提交举报');
    },
    failed: '举报提交失败，请稍后重试',
    unheard: '举报提交失败，请稍后重试',
    done: '举报已提交，感谢反馈',
    count: ({ world, as }, name) =>
      world.reports.filter(({ byUid }) => byUid === as(name).uid).length,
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
    async begin(phone) {
      // Before, nobody knows what more words would cost.
      await phone.sees(/今天还能聊 \d+ 次/);
      await phone.act('zhiri-chat-buy');
      return onTop(phone, '确认购买');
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
  'a song for the radio': {
    path: '/api/listen/add',
    open: radio,
    async begin({ page }) {
      await expect(page.locator('#svUploadProg')).toBeHidden();
      return page.getByText('点一首', { exact: true });
    },
    file: 'a_dengxia.mp3',
    failed: '网络连接中断，请检查网络后重试',
    done: '「a_dengxia.mp3」已加入队列',
    count: ({ world, as }, name) =>
      world.radio.queue.filter(({ uid }) => uid === as(name).uid).length,
  },
  'a line in the talk beside the radio': {
    path: '/api/listen/message',
    async open(phone) {
      await radio(phone);
      await phone.tap(phone.page.locator('#svChatEntry'));
    },
    async begin({ page, write }) {
      await write('说点什么，大家都在听…', '这段前奏真好听');
      return page.getByText('发送', { exact: true });
    },
    failed: '未发送',
    // Its time, without a word before it.
    done: /真好听\s*12-04/,
    isRecalled: true,
    count: ({ world, as }, name) =>
      world.radio.messages.filter(({ uid }) => uid === as(name).uid).length,
  },
};

play(DEEDS);

test('whoever signs out before a vote is answered learns of it when they come back', async ({
  member,
  server,
  faults,
}) => {
  await DEEDS['a vote for a region']?.prepare?.(server, '林汐');
  const phone = await member('林汐', inSeason);
  await travel(phone);
  const confirm = await castVote(phone);
  faults.keepReply({ path: '/api/travel/vote', times: 1 });
  await confirm.tap();
  const books = async () => record((await ask(server, '林汐', '/api/travel/overview')).me).spent;
  await expect.poll(books).toBe(1);
  await phone.page.reload();
  await phone.act('logout');
  await phone.tap('退出');
  const { code, pass } = memberNamed(server, '林汐');
  await signIn(phone, code, pass);
  await phone.sees('欢迎回来，林汐');
  await travel(phone);
  await phone.sees('投票成功，已投 1 票');
});

test('a vote that was found late takes nothing back that has come since', async ({
  member,
  server,
  faults,
}) => {
  await DEEDS['a vote for a region']?.prepare?.(server, '林汐');
  const phone = await member('林汐', inSeason);
  await travel(phone);
  const confirm = await castVote(phone);
  const answer = faults.hold({ path: '/api/travel/vote' });
  faults.loseReply({ path: '/api/travel/vote', times: 1 });
  const isSent = phone.page.waitForRequest(/travel\/vote/);
  await confirm.tap();
  await isSent;
  const comeBack = faults.cut({ path: '/api/travel/overview' });
  answer();
  await phone.sees('不确定是否已经投出，请稍后再试');
  await phone.shell.back();
  // The page has asked for its news once more.
  await phone.catchesUp();
  comeBack();
  const isFound = phone.page.waitForEvent('requestfinished', (request) =>
    /travel\/overview/.test(request.url()),
  );
  // In one leap: no answer is in time for a clock that runs this fast.
  await phone.page.clock.fastForward(60_000);
  await isFound;
  await phone.catchesUp();

  // Another phone earns more.
  const { as } = server;
  await as('林汐').ask('POST', '/api/travel/message', { text: '去看海' });
  await as('林汐').ask('POST', '/api/travel/claim', { taskId: 'postcard' });
  await travel(phone);
  await phone.sees('投票成功，已投 1 票');
  await expect(phone.page.locator('.tv-votes b')).toHaveText('6');
});
