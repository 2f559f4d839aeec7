import type { Page } from '@playwright/test';
import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import { handOver, memberNamed, signIn } from './members';
import { holdPhotos, type Phone } from './phone';
import { held, traces } from './traces';

const MEMBERS: Record<'林汐' | '阿檀的猫', [account: string, pass: string]> = {
  林汐: ['382104', 'chaoxin26'],
  阿檀的猫: ['205917', 'yunxiu26'],
};

async function changeTo(phone: Phone, name: keyof typeof MEMBERS): Promise<void> {
  await phone.act('logout');
  await phone.tap('退出');
  await signIn(phone, ...MEMBERS[name]);
  await phone.sees(`欢迎回来，${name}`);
}

/** What the first member wrote and nobody received, as an earlier day has left it on the phone. */
const SECRETS = {
  line: '只说给电台听的',
  letter: '写给陌生人的半封信',
  capsule: '给明年自己的半句话',
  sent: '不知道寄到了没有',
  comment: '评论写了一半',
  report: '没能交上去的说明',
  appeal: '替自己说的几句话',
};

test('a phone lets go of a member whose rooms it never fetched, and keeps what waits for them', async ({
  member,
  server,
}) => {
  const { uid } = server.as('林汐');
  const line = { id: 'm5', uid, name: '林汐', text: SECRETS.line, ts: Date.now(), unsent: true };
  const stored = {
    'qnl.sv.listen.chat': [line],
    [`qnl.mental.words.${uid}`]: { letter: SECRETS.letter },
    [`qnl.mental.unanswered.${uid}`]: { text: SECRETS.sent, at: 1, last: 1 },
    [`qnl.capsuleDraft.${uid}`]: SECRETS.capsule,
    [`qnl.unfinished.${uid}`]: { comments: { 'postDetail|p5': SECRETS.comment } },
    'qnl.unsent': { [`${uid} feedback`]: SECRETS.report },
    [`qnl.appeals.${uid}`]: { mute: { reason: SECRETS.appeal } },
    [`qnl.compose.draft.${uid}`]: { text: '存着的草稿' },
  };
  const storage = Object.fromEntries(
    Object.entries(stored).map(([key, value]) => [key, JSON.stringify(value)]),
  );
  const phone = await member('林汐', { storage });
  await phone.goTo('社区');
  await phone.act('logout');
  await phone.tap('退出');
  await phone.sees('已退出');
  for (const [name, words] of Object.entries(SECRETS)) {
    expect.soft(await traces(phone.page, words), name).toEqual([]);
  }
  await signIn(phone, ...MEMBERS.阿檀的猫);
  await phone.sees('欢迎回来，阿檀的猫');
  await changeTo(phone, '林汐');
  await phone.act('go-compose');
  await phone.sees('存着的草稿');
});

test('whoever signs in again after the server has ended the session goes on where they were', async ({
  visitor,
  server,
  faults,
}) => {
  await server.as('阿檀的猫').post('退潮以后见');
  const phone = await visitor();
  const { page } = phone;
  const comment = page.locator('#cmInput');
  const openPost = async () => {
    await phone.goTo('社区');
    await phone.tap(page.getByText('退潮以后见'));
  };
  await signIn(phone, ...MEMBERS.林汐);
  await phone.tap('我知道了');
  await openPost();
  const answer = faults.hold({ path: '/api/posts', method: 'POST' });
  await comment.fill('第一句');
  await comment.press('Enter');
  const known = faults.fail(401, { path: '/api/me' });
  server.push('林汐', { type: 'meRefresh' });
  await phone.sees('登录状态已失效，请重新登录');
  known();
  await signIn(phone, ...MEMBERS.林汐);
  await phone.sees('欢迎回来，林汐');
  await openPost();
  answer();
  await expect(comment).toHaveValue('');
  await comment.fill('第二句');
  await comment.press('Enter');
  await expect(comment).toHaveValue('');
  expect(server.world.posts[0]?.comments.map(({ text }) => text)).toEqual(['第一句', '第二句']);
});

test('what a member was writing when their session ended waits, also while somebody registers', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  const { page } = phone;
  await phone.openChat('阿檀的猫');
  await phone.write('输入消息', '写到一半');
  const known = faults.fail(401, { path: '/api/me' });
  server.push('林汐', { type: 'meRefresh' });
  await phone.sees('登录状态已失效，请重新登录');
  known();
  await phone.tap('注册');
  await phone.write('6 - 20 位，建议字母加数字', 'good-pass');
  await page.getByLabel('我已阅读并同意').check();
  await phone.tap('创建账号');
  await phone.tap('已记录，开始使用');
  await phone.act('logout');
  await phone.tap('退出');
  await signIn(phone, ...MEMBERS.林汐);
  await phone.sees('欢迎回来，林汐');
  await phone.openChat('阿檀的猫');
  await expect(page.locator('#chatInput')).toHaveText('写到一半');
});

test('what waits in the hut when its member is kicked does not go on as the next one', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  const { page } = phone;
  await phone.tap(page.locator('.zhige-entry'));
  await phone.tap('去小屋聊聊');
  await phone.write('输入一个称呼，最多 8 个字', '阿汐');
  const hut = '/api/zhiri/state';
  const saved = faults.hold({ path: hut, method: 'POST', times: 1 });
  // The one that it holds may have been on its way already.
  const saves = () => server.requests.filter(({ what }) => what === `POST ${hut}`).length;
  const before = saves();
  await phone.tap('写好了，进小屋');
  await phone.tap('关闭');
  await expect.poll(saves).toBeGreaterThan(before);
  // The phone looks for the server before it sends her anything.
  await page.evaluate(() => {
    const { API } = (globalThis as unknown as { G: App }).G;
    Object.assign(API ?? {}, { _officialBase: true, _probeAt: 0 });
  });
  const found = faults.hold({ path: '/api/version', times: 1 });
  const isLooking = page.waitForRequest(/api\/version/);
  await phone.write('和芷歌说点什么', '只说给你听的');
  await phone.tap('发送');
  await isLooking;
  // What has changed since waits for its turn.
  await phone.leave();
  await phone.comeBack();

  await handOver(phone, server, { from: '林汐', to: '阿檀的猫' });
  saved();
  found();
  await phone.catchesUp();
  await phone.catchesUp();
  expect(memberNamed(server, '阿檀的猫')).toMatchObject({ hut: null, talks: [] });
});

test('a photo that was still being read when its member was kicked is not sent as the next one', async ({
  member,
  server,
}) => {
  const phone = await member('林汐');
  const read = await holdPhotos(phone);
  const choose = async (photo: string) => {
    await phone.openChat('翻调互助小组');
    await phone.tap('发送图片或视频');
    await phone.choose('图片 / 视频', photo);
  };
  await choose('i_shore.jpg');
  await handOver(phone, server, { from: '林汐', to: '阿檀的猫' });
  await choose('i_moon_gate.jpg');
  read();
  const { uid } = server.as('阿檀的猫');
  const sent = () =>
    [...server.world.chats.values()]
      .flatMap(({ messages }) => messages)
      .filter((one) => one.uid === uid && one.image && one.clientId).length;
  await expect.poll(sent).toBe(1);
  await phone.catchesUp();
  expect(sent()).toBe(1);
});

test('what a member has hidden reaches the server, although another has hidden something since', async ({
  visitor,
  server,
  faults,
}) => {
  const [linxi, cat] = ['林汐', '阿檀的猫'].map((name) => memberNamed(server, name));
  for (const one of [linxi, cat]) Object.assign(one ?? {}, { mbtiShow: true });
  const phone = await visitor({ before: (page) => page.clock.install() });
  const hide = async () => {
    await phone.act('toggle-mbti-show');
    await phone.sees('隐私设置已在本机保存，服务器同步失败，稍后会自动重试');
  };
  const back = faults.cut({ path: '/api/mbti/show' });
  await signIn(phone, ...MEMBERS.林汐);
  await phone.tap('我知道了');
  await hide();
  await changeTo(phone, '阿檀的猫');
  await hide();
  await changeTo(phone, '林汐');
  back();
  await phone.page.clock.runFor(61_000);
  await expect.poll(() => [linxi?.mbtiShow, cat?.mbtiShow]).toEqual([false, true]);
});

/** What a phone has for itself, and what it keeps for whoever uses it. Anything else is a member's own. */
const OF_THE_PHONE = [
  ...['qnl.tk', 'screen lastInputAt', 'screen lastScrollAt', 'screen updateCheckedAt'],
  // Profiles, as everybody sees them.
  'document users',
  // She learns from whoever plays here, and all their games stand in one list.
  ...['qnl.jungle.hist.v1', 'qnl.jungle.learn.v2'],
  // Each entry names its member.
  'qnl.mental.quiz.history',
  // What is said or paid once a phone.
  ...['qnl.mental.privacyNotice.v1', 'qnl.sv.mbtiReward'],
];

/** Plays, takes tests, reads and chooses in as many rooms as a member does on a long evening. */
async function useRooms({ page, shell, ...phone }: Phone): Promise<void> {
  const run = (code: string) => page.evaluate(code);
  await phone.goTo('社区');
  await expect(page.locator('.post').first()).toBeVisible();
  await phone.goTo('消息');
  await run(`QNL_SV.open('mbti', { inside: true })`);
  await phone.tap(page.locator('[data-mb-mode=short]'));
  for (let i = 1; i <= 12; i++) {
    await phone.sees(`NO. ${i}`);
    await phone.tap(page.locator('.sv-choice').last());
  }
  await phone.sees('首次完成 MBTI · 获得 30 金币');
  await shell.back();
  await phone.act('toggle-mbti-show');
  await phone.sees('已隐藏主页 MBTI 展示');

  await run('G.Jungle.open({})');
  await phone.tap(page.locator('[data-d=easy]'));
  await phone.tap('认输');
  await phone.tap('确定');
  await phone.sees('你主动认输，这一局芷歌获胜。');
  await run('G.Jungle.close()');

  await phone.act('mental-open');
  await phone.tap(page.locator('#mdQuizEntry'));
  await phone.tap('开始测评');
  for (const question of await page.locator('.md-q').all()) {
    await question.getByRole('radio').last().tap();
  }
  await phone.tap('查看结果');
  await phone.sees('近期感受到的压力比较明显');
  await run('G.Mental.close()');

  await run(`QNL_OPEN_QUIZ('qinv_abcd1234')`);
  await phone.sees('邀请没有成功');
  await run('G.Quiz.close()');
}

/** Where something of a member shows, each place with words by which it has come. */
const PLACES = {
  "G.app.go('settings')": '在个人主页展示 MBTI',
  "G.app.switchTab('profile')": '我的收藏',
  "QNL_SV.open('mbti', { inside: true })": '先选一种测试方式',
  "QNL_SV.open('home')": '澄音值',
  'G.Mental.open()': '今天还没有记录',
  'G.Quiz.open()': '开始挑战',
};

test('the next member finds a phone like new, and the first one all that was theirs', async ({
  visitor,
  server,
}) => {
  const { uid } = memberNamed(server, '林汐');
  const native = true;
  const phone = await visitor({ native });
  await signIn(phone, ...MEMBERS.林汐);
  await phone.tap('我知道了');
  await useRooms(phone);
  const before = await held(phone.page);
  await phone.leave();
  const storage = await phone.page.evaluate((): Record<string, string> => ({ ...localStorage }));
  await phone.comeBack();
  const rooms = /\/app\/(care|games|growth|hut|jungle|quiz|season)\.js/;
  const keepAway = (page: Page) => page.route(rooms, (route) => route.abort());
  const restarted = await visitor({ native, storage, before: keepAway });
  const fresh = await visitor({ native });
  await signIn(fresh, ...MEMBERS.阿檀的猫);
  await fresh.tap('我知道了');

  const phones = { 'after using the rooms': phone, 'without any room': restarted };
  for (const [name, one] of Object.entries(phones)) {
    await changeTo(one, '阿檀的猫');
    await one.tap('我知道了');
    const left = async () =>
      onlyIn(await held(one.page), await held(fresh.page)).filter((place) => !place.includes(uid));
    await expect.poll(left, name).toEqual([]);
  }
  for (const [place, words] of Object.entries(PLACES)) {
    for (const one of [phone, fresh]) {
      await one.page.evaluate(place);
      await one.sees(words);
    }
    await expect
      .poll(async () => onlyIn(await lines(phone), await lines(fresh)), place)
      .toEqual([]);
    for (const one of [phone, fresh]) await one.shell.back();
  }

  for (const [name, one] of Object.entries(phones)) {
    await one.act('toggle-mbti-show');
    await one.sees('已隐藏主页 MBTI 展示');
    await changeTo(one, '林汐');
    const lost = async () =>
      onlyIn(before, await held(one.page)).filter((place) => !/^(me|screen) /.test(place));
    await expect.poll(lost, name).toEqual([]);
  }
});

/** Where the first holds something that the second does not, but for what belongs to the phone. */
function onlyIn(one: Record<string, string>, other: Record<string, string>): string[] {
  const places = Object.keys(one).filter((place) => one[place] !== other[place]);
  return places.filter((place) => !OF_THE_PHONE.includes(place));
}

/** What stands on top of the screen, line by line. */
async function lines({ page }: Phone): Promise<Record<string, string>> {
  const words = await page.locator('#stage, .layer.on').last().innerText();
  return Object.fromEntries(words.split('\n').map((line) => [line, line]));
}
