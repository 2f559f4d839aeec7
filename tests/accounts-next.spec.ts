import { expect, test } from './fixture';
import { signIn } from './members';
import type { Phone } from './phone';
import { traces } from './traces';

/** What the phone keeps of the account that is signed in on it. */
function stored(
  phone: Phone,
): Promise<{ name: string; chats: number; posts: number; hearts: number }> {
  return phone.page.evaluate(() => {
    interface Kept {
      me: { name: string };
      chats: unknown[];
      posts: { liked: boolean }[];
    }
    const { G } = globalThis as unknown as { G: { Store: { data: Kept } } };
    const { me, chats, posts } = G.Store.data;
    const hearts = posts.filter((post) => post.liked).length;
    return { name: me.name, chats: chats.length, posts: posts.length, hearts };
  });
}

/** The storage of a phone whose session has ended while the app was closed: all is still there. */
async function leftBehind(phone: Phone): Promise<Record<string, string>> {
  await expect.poll(() => stored(phone)).toMatchObject({ posts: 30 });
  const document = await phone.page.evaluate(() => {
    const { G } = globalThis as unknown as { G: { Store: { flush(): void } } };
    G.Store.flush();
    return localStorage.getItem('qnl.v2') ?? '';
  });
  return { 'qnl.v2': document, 'qnl.tk': 'ended' };
}

test('a guest looks around without the hearts and secrets of whoever was here before', async ({
  member,
  visitor,
  server,
  faults,
}) => {
  await server.as('林汐').like(server.world.posts.at(-1)?.id ?? '');
  const storage = await leftBehind(await member('林汐'));
  const answer = faults.hold({ path: '/api/posts' });
  const phone = await visitor({ storage, native: true });
  await phone.sees('登录口令');
  expect((await stored(phone)).hearts).toBeGreaterThan(0);
  await phone.tap('暂不登录，先看看');
  await phone.sees('浏览模式：登录后才能聊天、发帖和申请');
  // One of the 30 is anonymous and their own: the phone knows its author.
  expect(await stored(phone)).toMatchObject({ name: '', chats: 0, posts: 29, hearts: 0 });
  answer();
  const finger = await phone.touch(phone.page.locator('.post').first());
  await phone.sees('复制文字');
  await finger.lift();
  await phone.tap('收藏');
  await phone.sees('请先登录');
  await phone.tap('继续浏览');
  // Help needs no account.
  await phone.act('mental-open');
  await phone.tap('心理援助 12356');
  expect(await phone.shell.calls('openUrl')).toEqual([['tel:12356']]);
  await phone.tap('继续浏览');
  // The messages are not theirs to fall back to.
  expect(await phone.shell.back()).toBe(false);
  await phone.goTo('我的');
  await phone.tap('去登录');
  await phone.sees('登录口令');
});

test('the next account on a phone meets nothing of the last one', async ({
  member,
  visitor,
  server,
  faults,
}) => {
  const phone = await visitor({ storage: await leftBehind(await member('林汐')) });
  await phone.sees('登录口令');
  expect(await stored(phone)).toMatchObject({ name: '林汐', posts: 30 });
  const answer = faults.hold({ path: '/api/posts' });
  const answerChats = faults.hold({ path: '/api/chats' });
  await signIn(phone, '205917', 'yunxiu26');
  await expect.poll(() => stored(phone)).toMatchObject({ name: '阿檀的猫', chats: 0, posts: 0 });
  answer();
  answerChats();
  await expect.poll(() => stored(phone)).toMatchObject({ posts: 30 });

  // Signed in on another phone, this one is told to go.
  await fetch(`${server.address}/api/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', 'X-Device-Id': 'another-phone' },
    body: JSON.stringify({ code: '205917', pass: 'yunxiu26' }),
  });
  await phone.tap('重新登录');
  const notice = phone.page.getByText('您的账号已在其他设备登录，当前设备已下线。');
  await expect(notice).toBeVisible();
  expect(await stored(phone)).toMatchObject({ name: '', chats: 0, posts: 0 });
  expect(await traces(phone.page, 'yunxiu26')).toEqual([]);
  await signIn(phone, '205917', 'yunxiu26');
  await expect.poll(() => stored(phone)).toMatchObject({ name: '阿檀的猫', posts: 30 });
  await phone.act('logout');
  await phone.tap('退出');
  await phone.sees('登录口令');
  await expect(notice).toBeHidden();
});

test('the quiz that a guest wanted opens after the sign-in', async ({ visitor }) => {
  const invitation = 'qinv_abcd1234';
  for (const [quizInvite, opened] of [
    [invitation, [[invitation]]],
    ['qinv_1234', [[]]],
  ] as const) {
    const document = {
      version: 2,
      chats: [],
      quizInvite,
      quizInviteAutoOpen: true,
      quizAutoOpen: true,
    };
    const phone = await visitor({ storage: { 'qnl.v2': JSON.stringify(document) } });
    await phone.page.evaluate(() => {
      const page = globalThis as unknown as { G: { Quiz: object }; opened: unknown[][] };
      page.opened = [];
      page.G.Quiz = { open: (...input: unknown[]) => page.opened.push(input) };
    });
    await signIn(phone, '382104', 'chaoxin26');
    await phone.tap('我知道了');
    const calls = () =>
      phone.page.evaluate(() => (globalThis as unknown as { opened: unknown[][] }).opened);
    await expect.poll(calls).toEqual(opened);
  }
});

test('an account that comes late takes nobody out of the one that they have signed in to', async ({
  visitor,
  faults,
}) => {
  const phone = await visitor();
  await phone.tap('注册');
  await phone.write('6 - 20 位，建议字母加数字', 'good-pass');
  await phone.page.getByLabel('我已阅读并同意').check();
  const answer = faults.hold({ path: '/api/register' });
  const late = phone.page.waitForResponse('**/api/register');
  await phone.tap('创建账号');
  await phone.tap('登录');
  await signIn(phone, '205917', 'yunxiu26');
  await phone.sees('欢迎回来，阿檀的猫');
  answer();
  await late;
  await phone.catchesUp();
  await expect(phone.page.getByText(/你的编号是/)).toHaveCount(0);
  expect(await stored(phone)).toMatchObject({ name: '阿檀的猫' });
});
