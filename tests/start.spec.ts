/*
 * Starts the app under many conditions and checks which screen the member ends on: with or without
 * a stored account, with a server that is slow, ill, silent or refusing, and on coming back to the
 * front. Faults that concern the start are set before the phone is opened, because its first
 * requests go out at once. What the phone remembers comes from used(), and view() reads the
 * current screen from the app's own state.
 */
import type { Page } from '@playwright/test';
import type { Standin } from '../standin/server';
import { expect, test } from './fixture';
import { memberNamed, signIn } from './members';
import type { Phone } from './phone';

/** What a phone holds after the first days. */
function used(server: Standin, name: string): Record<string, string> {
  const me = { uid: server.as(name).uid, name };
  const settings = { tutorialDone: true };
  // No session token is among this; a test that needs a particular one adds it as 'qnl.tk'.
  return { 'qnl.v2': JSON.stringify({ version: 2, me, settings, chats: [] }) };
}

/**
 * Tells the view of this one moment, so callers poll it where the change may still be on its way.
 */
function view(phone: Phone): Promise<string> {
  return phone.page.evaluate(
    () => (globalThis as unknown as { G: { ui: { view: string } } }).G.ui.view,
  );
}

test('a known account does not wait for the server', async ({ server, member, faults }) => {
  const answer = faults.hold();
  const phone = await member('林汐', { storage: used(server, '林汐') });
  await expect(phone.page.locator('#bootMask')).toBeHidden();
  await phone.goTo('社区');

  answer();
  // The badge is the sign that the late answers have been worked in. Without waiting for it, the
  // check of the view could pass before they had a chance to move anybody.
  await expect(phone.page.locator('.tab-badge').first()).toBeVisible();
  expect(await view(phone), 'a late answer moves nobody').toBe('community');
});

/**
 * Each row lets /api/me fail in its own way. A known account lands on its messages, even when a
 * reply with status 200 is not the server's own; an unknown one stays at the door and reads a
 * different message.
 */
const failures = [
  {
    name: 'a known account keeps its screens when the server is ill',
    known: true,
    fault: { status: 503 },
    view: 'messages',
    says: '网络连接不稳定，先显示本地缓存，正在自动重试',
  },
  {
    name: 'a known account keeps its screens when somebody else answers for the server',
    known: true,
    fault: { status: 200, error: '请先登录酒店网络' },
    view: 'messages',
    says: '网络连接不稳定，先显示本地缓存，正在自动重试',
  },
  {
    name: 'somebody unknown is told when the server cannot be reached',
    known: false,
    fault: { status: 503 },
    view: 'auth',
    says: '暂时连不上服务器，请检查网络后重试',
  },
];
for (const { name, known, fault, view: expected, says } of failures) {
  test(name, async ({ server, member, faults }) => {
    faults.fail(fault.status, { path: '/api/me', ...fault });
    const phone = await member('林汐', { storage: known ? used(server, '林汐') : {} });
    await phone.sees(says);
    await expect.poll(() => view(phone)).toBe(expected);
    await expect(phone.page.locator('#bootMask')).toBeHidden();
  });
}

test('after a start without an answer the app catches up, also where no events come', async ({
  server,
  member,
  faults,
}) => {
  // With the event stream silent nothing is pushed, so the message seen at the end was fetched by
  // the app of its own accord.
  faults.silence({ path: '/api/events' });
  const recover = faults.fail(503, { path: '/api/me' });
  const phone = await member('林汐', {
    storage: used(server, '林汐'),
    // The clock stands still from the start, so no retry can run before the fault is lifted and
    // the message is written.
    before: (page) => page.clock.pauseAt(Date.now()),
  });
  await phone.sees('网络连接不稳定，先显示本地缓存，正在自动重试');
  recover();
  await server.as('阿檀的猫').say('林汐', '到家了吗');
  // The wait is set up before the clock moves: the retry falls within these 5 seconds, and its
  // reply could be gone before anybody listened.
  const entered = phone.page.waitForResponse(/api\/me$/);
  await phone.page.clock.runFor(5000);
  await entered;
  await phone.page.clock.runFor(9000);
  await phone.sees('到家了吗');
});

for (const isMember of [true, false]) {
  const name = isMember ? 'taken over when that is clear' : 'dropped when that stays open';
  test(`what was fetched before it was clear whose it is: ${name}`, async ({ member, faults }) => {
    const answer = faults.hold({ path: '/api/me' });
    // Both cases wait at the same gate; here a refusal comes through it instead of the account.
    if (!isMember) faults.fail(503, { path: '/api/me' });
    let posts: Promise<unknown> | undefined;
    const before = async (page: Page) => {
      // Listening starts before the page loads, because the posts are asked for early, without
      // waiting for the account.
      posts = page.waitForResponse(/api\/posts/);
    };
    const phone = await member('林汐', { before });
    await posts;
    await phone.sees('正在登录…');
    answer();
    await phone.sees(isMember ? '砚秋' : '暂时连不上服务器，请检查网络后重试');
    await phone.leave();
    // Read only after the phone was left, so that whatever the app writes on leaving is included.
    // Posts and chats must agree: both kept for the member, both empty otherwise.
    const stored = await phone.page.evaluate(() => localStorage.getItem('qnl.v2') ?? '');
    const lists = JSON.parse(stored);
    expect([lists.posts.length > 0, lists.chats.length > 0]).toEqual([isMember, isMember]);
  });
}

test('whoever signed in on another phone is told so at the door, which stays closed without a network', async ({
  server,
  member,
  faults,
}) => {
  const token = server.signIn('林汐');
  const session = server.world.sessions.get(token);
  // The token is a real one whose session has been replaced, so the account stored on the phone
  // must not open the door by itself.
  if (session) session.replaced = true;
  const phone = await member('林汐', { storage: { ...used(server, '林汐'), 'qnl.tk': token } });
  await phone.sees('您的账号已在其他设备登录，如非本人操作，请尽快修改密码。');
  expect(await view(phone)).toBe('auth');
  await phone.leave();
  // A known account usually opens without the server, as the failures above show. After being
  // signed out elsewhere it must not, or cutting the network would bring its screens back.
  faults.cut({ path: '/api/me' });
  await phone.page.reload();
  await phone.sees('暂时连不上服务器，请检查网络后重试');
  expect(await view(phone)).toBe('auth');
});

test('a server that does not answer opens the door after 8 seconds, and may still answer', async ({
  member,
  faults,
}) => {
  const answer = faults.hold({ path: '/api/me' });
  const phone = await member('林汐', {
    before: async (page) => {
      await page.clock.install({ time: 0 });
      await page.clock.pauseAt(1000);
    },
  });
  const mask = phone.page.locator('#bootMask');
  await phone.sees('正在登录…');
  // After 7,900 ms the mask still catches every touch. Another 300 make 8,200, just past the 8
  // seconds.
  await phone.page.clock.runFor(7900);
  await expect(mask).toHaveCSS('pointer-events', 'auto');
  await phone.page.clock.runFor(300);
  await phone.sees('网络较慢，请登录后重试');
  await expect(mask).toBeHidden();
  expect(await view(phone)).toBe('auth');

  // The answer was only held, not lost: when it comes late, it still takes the member from the
  // door to the messages.
  answer();
  await expect.poll(() => view(phone)).toBe('messages');
});

test('the back key closes what lies on top, then leaves', async ({ server, member }) => {
  const phone = await member('林汐', { native: true, storage: used(server, '林汐') });
  const post = await server.as('林汐').post('潮水退了');
  await phone.goTo('社区');
  // Opened over the community, the post gives the back key something to undo step by step: first
  // the dialog, then the post, then the community.
  await phone.page.evaluate((id) => window.QNL_OPEN_POST?.(id), post);
  await expect.poll(() => view(phone)).toBe('postDetail');
  server.push('林汐', { type: 'kick', kind: 'ban', reason: '多次发布广告' });
  await phone.sees(/多次发布广告/);

  expect(await phone.shell.back()).toBe(true);
  await expect(phone.page.getByRole('dialog')).toHaveCount(0);
  const left: unknown[] = [];
  // True means that the app used the press for itself, false that the phone may leave. The awaits
  // run from left to right, so each view is the one after its press.
  for (let i = 0; i < 3; i++) left.push([await phone.shell.back(), await view(phone)]);
  expect(left).toEqual([
    [true, 'community'],
    [true, 'messages'],
    [false, 'messages'],
  ]);

  // Home from the tour, too, and not to the settings that led there.
  await phone.act('settings');
  await phone.act('replay-tutorial');
  await expect.poll(() => view(phone)).toBe('tutorial');
  expect([await phone.shell.back(), await view(phone)]).toEqual([true, 'messages']);
  expect(await phone.shell.back()).toBe(false);
});

test('the phone learns when the first screen is up, and its bars stay free', async ({
  visitor,
}) => {
  const phone = await visitor({
    native: true,
    before: (page) =>
      page.addInitScript(() => {
        const { nativeShell } = globalThis as unknown as {
          nativeShell: { answers: Record<string, unknown> };
        };
        // Set by an init script, these answers are in place before the app's own code asks. The
        // height of 90 comes out as 30 CSS pixels, a third, and an answer that is no number counts
        // as 0.
        Object.assign(nativeShell.answers, { statusBarHeight: 90, navigationBarHeight: 'none' });
      }),
  });
  await expect.poll(async () => (await phone.shell.calls('ready')).length).toBeGreaterThan(0);
  const bars = () => {
    const { style } = document.documentElement;
    return ['--sbh', '--sab'].map((name) => style.getPropertyValue(name));
  };
  expect(await phone.page.evaluate(bars)).toEqual(['30px', '0px']);
});

test('coming back to the front fetches what was missed, once', async ({ server, member }) => {
  const phone = await member('林汐', { native: true, storage: used(server, '林汐') });
  // Once the badge is there, the requests of the start lie before the mark taken below and are not
  // mistaken for those of the return.
  await expect(phone.page.locator('.tab-badge').first()).toBeVisible();
  await phone.leave();
  const before = server.requests.length;
  await phone.comeBack();
  // Sorted, because the requests may arrive in any order. A list fetched twice would appear twice
  // and no longer match.
  const fetched = () =>
    server.requests
      .slice(before)
      .map(({ what }) => what)
      .filter((what) => /events|chats|posts|mails/.test(what))
      .sort();
  const lists = ['GET /api/chats', 'GET /api/events', 'GET /api/mails', 'GET /api/posts'];
  await expect.poll(fetched).toEqual(lists);
});

test('a birthday is celebrated once', async ({ server, member, faults }) => {
  // Eight hours are added and the date is then read as UTC, which gives the day at UTC+8: 20:00
  // UTC on the 31st is already 04:00 on the 1st. Months count from 0, hence the + 1 below.
  const today = new Date(Date.now() + 8 * 3_600_000);
  const linxi = memberNamed(server, '林汐');
  linxi.birthday = {
    calendar: 'solar',
    y: 2001,
    m: today.getUTCMonth() + 1,
    d: today.getUTCDate(),
  };
  // Not yet read, the notice on policies tells when the account's reply has done its work.
  const unread = { [`qnl.policyAck.${linxi.uid}`]: '' };
  const phone = await member('林汐', {
    storage: { ...used(server, '林汐'), ...unread },
    before: (page) => page.clock.install(),
  });
  const { page } = phone;
  const splash = page.locator('#bdaySplash');
  const [wishes, policies] = ['祝你生日快乐', '隐私政策与未成年人保护政策已更新'];
  const notice = page.getByText(new RegExp(`^(${wishes}|${policies})$`)).filter({ visible: true });
  const close = async () => {
    // The wishes have a button of their own; the policy notice is left by a tap on the mask beside
    // it.
    if (await splash.isVisible()) await phone.tap('开心收下');
    else await page.locator('.mask.show').tap({ position: { x: 10, y: 10 } });
  };
  // One after the other, and none over what is being read.
  await expect(notice).toHaveCount(1);
  // Either of the two may come first, so the one on the screen decides which is expected next.
  const first = await notice.textContent();
  await close();
  const second = first === wishes ? policies : wishes;
  await expect(notice.filter({ hasText: second })).toBeVisible();
  await close();

  await page.reload();
  // Turned away but not accepted, the policies come back after the reload. Their notice shows that
  // the account's reply has been handled, so the wishes, given two more seconds, would have
  // appeared by now.
  await phone.sees(policies);
  await close();
  await page.clock.runFor(2000);
  await expect(splash).toHaveCount(0);

  // After a slow sign-in the server has not named its day yet.
  await phone.act('logout');
  await phone.tap('退出');
  faults.silence({ path: '/api/me' });
  await signIn(phone, '382104', 'chaoxin26');
  await phone.sees(policies);
  await close();
  await page.clock.runFor(2000);
  await expect(splash).toHaveCount(0);
});

test('a banned phone is told so, also when the answer came before the app', async ({
  server,
  member,
}) => {
  server.world.devices.set('standin-phone-0001', { banned: true });
  const phone = await member('林汐', {
    native: true,
    storage: used(server, '林汐'),
    before: async (page) => {
      await page.clock.install();
      const answers = ['posts', 'me'].map(async (name) => {
        await (await page.waitForResponse(`**/api/${name}`)).finished();
      });
      // The app's script is held until both early replies are complete, which forces the order
      // that this test is about.
      await page.route('**/index.js*', async (route) => {
        await Promise.all(answers);
        await route.continue();
      });
    },
  });
  await phone.sees('风险设备提示');
  await phone.sees('该设备已被官方风控封禁');
  const asked = server.requests.filter(({ what }) => what === 'GET /api/me');
  expect(asked, 'early, and once more by the app').toHaveLength(2);

  // The phone goes on asking for new versions, and whoever writes at the door is left alone.
  await phone.tap('我知道了');
  await phone.write('注册时设置的口令', 'tide42');
  await phone.page.clock.runFor(60_000);
  await phone.catchesUp();
  await expect(phone.page.getByPlaceholder('注册时设置的口令')).toHaveValue('tide42');
  await expect(phone.page.locator('.dialog')).toHaveCount(0);
  await phone.tap('《隐私政策》');
  await phone.page.clock.runFor(60_000);
  await phone.catchesUp();
  await phone.sees('政策与规范');
});

test('lists that did not come are asked for again by a tap', async ({ member, faults }) => {
  faults.fail(500, { path: '/api/posts' });
  faults.fail(500, { path: '/api/chats' });
  const phone = await member('林汐');
  await phone.sees('会话没有加载出来');
  await phone.goTo('社区');
  await phone.sees('帖子没有加载出来');
  // The faults end before the tap, so that the request it starts can succeed.
  faults.clear();
  await phone.tap('重新加载');
  await phone.sees('收官那晚的月亮');
});
