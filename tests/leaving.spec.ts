import { expect, test } from './fixture';
import { signIn } from './members';
import { traces } from './traces';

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
  await signIn(phone, '205917', 'yunxiu26');
  await phone.sees('欢迎回来，阿檀的猫');
  await phone.act('logout');
  await phone.tap('退出');
  await signIn(phone, '382104', 'chaoxin26');
  await phone.sees('欢迎回来，林汐');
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
  await signIn(phone, '382104', 'chaoxin26');
  await phone.tap('我知道了');
  await openPost();
  const answer = faults.hold({ path: '/api/posts', method: 'POST' });
  await comment.fill('第一句');
  await comment.press('Enter');
  const known = faults.fail(401, { path: '/api/me' });
  server.push('林汐', { type: 'meRefresh' });
  await phone.sees('登录状态已失效，请重新登录');
  known();
  await signIn(phone, '382104', 'chaoxin26');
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
  await signIn(phone, '382104', 'chaoxin26');
  await phone.sees('欢迎回来，林汐');
  await phone.openChat('阿檀的猫');
  await expect(page.locator('#chatInput')).toHaveText('写到一半');
});
