import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import { memberNamed } from './members';

const GIFT = { path: '/api/flowers/gift', method: 'POST' };

test('flowers are paid for once, whatever becomes of the answer', async ({
  member,
  server,
  faults,
}) => {
  for (const words of ['雾散以后', '雨停以前']) await server.as('阿檀的猫').post(words);
  const phone = await member('林汐');
  const { page } = phone;
  const me = memberNamed(server, '林汐');
  const sent = (path: string) => server.requests.filter(({ what }) => what === `POST ${path}`);

  // Just after midnight the member has not written anything today.
  await server.as('林汐').ask('POST', '/api/checkin', {});
  await phone.goTo('社区');
  faults.loseReply({ path: '/api/flowers/tip', times: 1 });
  await phone.tap(page.locator('.post', { hasText: '收官那晚的月亮' }).getByLabel('送小花'));
  await phone.tap('投 2 朵小花');
  await phone.sees('已投 2 朵小花，送出后不可撤销');
  expect(me.flowers).toBe(21);
  await phone.tap(page.locator('.post', { hasText: '收官那晚的月亮' }).getByLabel('送小花'));
  await phone.sees('你已经给这条帖子送过小花了，不能重复投');

  // One that never arrived is not taken for paid because others were.
  const tip = async (post: string) => {
    await phone.tap(page.locator('.post', { hasText: post }).getByLabel('送小花'));
    await phone.tap('投 1 朵小花');
  };
  faults.cut({ path: '/api/flowers/tip', times: 1 });
  await tip('雾散以后');
  await phone.sees('送花失败，请检查网络后重试');
  await tip('雨停以前');
  await expect.poll(() => me.flowers).toBe(20);
  await tip('雾散以后');
  await expect.poll(() => me.flowers).toBe(19);
  me.flowers = 21;

  // Soon after midnight nobody has posted yet.
  for (const post of server.world.posts) if (post.uid === me.uid) post.ts = server.world.now();
  await phone.goTo('我的');
  await phone.tap(page.getByRole('button', { name: '小花赞赏' }));
  const balance = page.locator('.fl-sum');
  await expect(balance).toContainText('21');
  await phone.tapTwice(
    page.locator('.fl-task', { hasText: '签到' }).getByText('领取', { exact: true }),
  );
  await phone.sees('已领取小花，当前共有 22 朵');
  expect(sent('/api/flowers/claim')).toHaveLength(1);

  // Neither the answer nor the question whether the gift has arrived gets through.
  const give = page.locator('.fl-friend', { hasText: '阿檀的猫' }).getByText('送花');
  await phone.tap(give);
  // The sheet comes with what has been given today.
  await phone.sees('送给「阿檀的猫」（余额 22 朵，今日还可送 5 朵）');
  faults.loseReply({ ...GIFT, times: 1 });
  const offline = faults.cut({ path: '/api/flowers', method: 'GET' });
  await phone.tap('赠送 3 朵小花');
  await phone.sees('不确定是否已经送出，请稍后再试');
  await phone.tap(give);
  await phone.sees('不确定是否已经送出，请稍后再试');
  offline();
  await phone.tap(give);
  await phone.sees('已赠送 3 朵小花，送出后不可撤销');
  await expect(balance).toContainText('19');
  await phone.sees('送给 阿檀的猫');
  await phone.tap(give);
  await phone.sees('送给「阿檀的猫」（余额 19 朵，今日还可送 2 朵）');
  expect(sent(GIFT.path)).toHaveLength(1);
  expect(me.flowers).toBe(19);

  // The friend who was tapped last is meant, however late the answers come.
  await phone.tap('取消');
  const answer = faults.hold({ path: '/api/flowers', method: 'GET' });
  const another = page.locator('.fl-friend', { hasText: '砚秋' }).getByText('送花');
  for (const one of [another, give, another]) await phone.tap(one);
  answer();
  await expect(page.locator('.sheet.show')).toContainText('送给「砚秋」');
});

test('what a member puts on is seen by everybody, and the showcase keeps the order of the taps', async ({
  member,
  server,
  faults,
}) => {
  // Whether the posts of the last days were written at night depends on the hour of the test.
  memberNamed(server, '林汐').achieved.achNight = 1;
  const sleeper = memberNamed(server, '小满未满');
  delete sleeper.achieved.achNight;
  for (const post of server.world.posts) {
    if (post.uid === sleeper.uid) post.ts = Date.parse('2026-11-20T12:00:00+08:00');
  }
  const phone = await member('林汐');
  const { page } = phone;
  await phone.goTo('我的');
  await phone.tap(page.getByRole('button', { name: '装饰 · 头像框与称号' }));
  const card = (name: string) => page.locator('.fr-card', { hasText: name });
  await phone.tap(card('官方金环'));
  await phone.sees('官方活动发放');
  faults.fail(403, { path: '/api/frames/equip', error: '今天换得太多了', times: 1 });
  await phone.tap(card('静态细环'));
  await expect(card('静态细环')).toContainText('今天换得太多了');
  await phone.tap(card('静态细环'));
  await expect(card('静态细环')).toHaveClass(/eq/);
  await phone.tap(page.getByRole('tab', { name: '称号' }));
  await phone.tap(card('初见檀园'));
  await expect(card('初见檀园')).toHaveClass(/eq/);
  // A link of another version may name a tab that there is not.
  await page.evaluate(() => (globalThis as unknown as { G: App }).G.Frames?.open?.('x' as 'frame'));
  await expect(card('初见檀园')).toBeVisible();
  await phone.tap('返回');
  await expect(page.locator('.profile-hero .avatar')).toHaveClass(/av-frame-lv2/);

  const other = await member('小满未满');
  await other.goTo('社区');
  const author = other.page.locator('.post-head', { hasText: '林汐' }).first();
  await expect(author.locator('.avatar')).toHaveClass(/av-frame-lv2/);
  await expect(author.locator('.title-tag')).toContainText('初见檀园');

  await phone.tap(page.getByRole('button', { name: '成就', exact: true }));
  const shown = (name: string) =>
    page.locator('.ach-card', { hasText: name }).getByLabel('在主页展示');
  const arrive = faults.hold({ path: '/api/profile' });
  await phone.tap(shown('初见檀园'));
  await phone.tap(shown('深夜调音'));
  await expect(shown('深夜调音')).toBeChecked();
  arrive();
  await expect
    .poll(() => memberNamed(server, '林汐').achShow)
    .toMatchObject({ achFirst: false, achNight: true });
  await expect(shown('初见檀园')).toBeHidden();

  // Whoever has not found a secret does not read its name on another's wall.
  await other.tap(author.locator('.post-av-tap'));
  await other.tap(other.page.getByText('TA 的成就墙'));
  const wall = other.page.locator('.dialog.show');
  await expect(wall).toContainText('零号用户');
  await expect(wall).not.toContainText('深夜调音');
});

test('a birthday brings wishes, and a letter that nobody reads before its day', async ({
  member,
  server,
  faults,
}) => {
  const singer = memberNamed(server, '林汐');
  singer.birthday = memberNamed(server, '夜航船').birthday;
  const cat = await member('阿檀的猫');
  const person = cat.page.locator('.bz-person', { hasText: '林汐' });
  const openZone = async () => {
    await cat.goTo('我的');
    await cat.tap(cat.page.getByRole('button', { name: '生日系统' }));
    await cat.tap('生日专区');
    await cat.tap(person.getByText('送祝福', { exact: true }));
  };
  await openZone();
  await cat.tap('慢一点');
  await cat.page.locator('#bdayWishInput').press('End');
  await cat.page.locator('#bdayWishInput').pressSequentially('新歌也慢慢写。');
  await cat.leave();
  await cat.page.reload();
  await openZone();
  faults.fail(500, { path: '/api/birthday-zone/wish', times: 1 });
  await cat.tap('送出祝福');
  await cat.sees('服务器繁忙，请稍后重试');
  await cat.tap('刷新');
  faults.loseReply({ path: '/api/birthday-zone/wish', times: 1 });
  await cat.tap('送出祝福');
  await cat.sees('祝福已送达 🎂');
  await expect(person).toContainText('已送祝福');

  const phone = await member('林汐');
  await phone.tap('去生日专区');
  await phone.tap('生日专区');
  await phone.sees('今天可以慢一点，把时间留给自己。新歌也慢慢写。');
  const letter = '明年的今天，记得去看一次真的海。';
  await phone.page.locator('#bdaySelfNote').fill(letter);
  await phone.page.reload();
  await phone.goTo('我的');
  await phone.tap(phone.page.getByRole('button', { name: '生日系统' }));
  await phone.tap('生日专区');
  await expect(phone.page.locator('#bdaySelfNote')).toHaveValue(letter);
  await phone.tap('封存这句话');
  await phone.tap('确定保存');
  await phone.sees('下一次生日当天可以打开');
  expect(singer.capsule?.text).toBe(letter);
  expect(await phone.page.content()).not.toContain(letter);
});
