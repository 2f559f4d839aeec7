import { addMember } from '../standin/new-member';
import { expect, test } from './fixture';
import { memberNamed } from './members';

test('a phone whose storage takes nothing works from memory', async ({ member, server }) => {
  const phone = await member('林汐', {
    before: (page) =>
      page.addInitScript(() => {
        Storage.prototype.setItem = () => {
          throw new DOMException('full', 'QuotaExceededError');
        };
      }),
  });
  const devices = new Set<string>();
  phone.page.on('request', (request) => {
    const device = request.headers()['x-device-id'];
    if (device) devices.add(device);
  });
  await phone.openChat('砚秋');
  await phone.say('没有地方存，也能说话');
  await expect
    .poll(() => server.requests.filter(({ what }) => what.startsWith('POST')).length)
    .toBeGreaterThan(0);
  await expect(phone.page.locator('.msg.mine').last()).not.toHaveClass(/sending/);
  await phone.tap('返回');
  await phone.goTo('社区');
  await expect(phone.page.locator('.post').first()).toBeVisible();
  expect(devices.size).toBe(1);
});

test('under a post with a thousand comments one reads and writes as anywhere', async ({
  member,
  server,
}) => {
  const [post] = server.world.posts;
  const [{ uid } = { uid: '' }] = server.world.members.values();
  const comment = (n: number) => ({
    ...{ cid: `n${n}`, uid, ts: (post?.ts ?? 0) + n, text: `第 ${n} 楼` },
    // Nearly all of them answer the first.
    ...{ images: [], replyTo: n > 100 ? (post?.ts ?? 0) + 1 : 0 },
  });
  post?.comments.push(...Array.from({ length: 1000 }, (_, i) => comment(i + 1)));

  const phone = await member('林汐');
  const { page } = phone;
  await phone.goTo('社区');
  await page.locator('.post-body').first().tap();
  await phone.sees('第 1 楼');
  expect(await page.locator('.cm-row').count()).toBeLessThan(200);

  const inSight = () =>
    page.evaluate(() => document.elementFromPoint(195, 420)?.closest('.cm-thread') !== null);
  for (const part of [0.5, 0.9, 0.2]) {
    await page.locator('#stage .scroll').evaluate((area, to) => {
      area.scrollTop = area.scrollHeight * to;
    }, part);
    await expect.poll(inSight).toBe(true);
  }
  await phone.write('友善评论，理性讨论', '我也来盖楼');
  await phone.tap('发送');
  await expect(page.getByText('我也来盖楼')).toBeInViewport();
  // The answer stands below nine hundred others.
  await phone.tap(
    page.locator('.cm-row', { hasText: '第 1 楼' }).getByText('回复', { exact: true }),
  );
  await page.locator('#cmInput').fill('一楼说得对');
  await phone.tap('发送');
  await expect(page.getByText('一楼说得对')).toBeInViewport();
});

test('who reads far down a thread stays there, however many more answer', async ({
  member,
  server,
}) => {
  const [post] = server.world.posts;
  if (!post) throw new Error('the community has no posts');
  const { uid } = server.as('砚秋');
  const comment = (n: number) => ({
    ...{ cid: `n${n}`, uid, ts: post.ts + n, text: `第 ${n} 楼`, images: [] },
    // Each first one has five answers.
    replyTo: n % 6 === 1 ? 0 : post.ts + n - ((n - 1) % 6),
  });
  post.comments = Array.from({ length: 119 }, (_, i) => comment(i + 1));
  const phone = await member('林汐');
  const { page } = phone;
  await phone.goTo('社区');
  await page.locator('.post-body').first().tap();
  const read = page.getByText('第 55 楼', { exact: true });
  await read.evaluate((one) => one.scrollIntoView({ block: 'center' }));
  const place = async () => (await read.boundingBox())?.y ?? 0;
  await page.evaluate(() => new Promise(requestAnimationFrame));
  const before = await place();
  for (const words of ['又一句', '再一句', '最后一句']) {
    await server.as('阿檀的猫').comment(post.id, words);
    await expect(page.getByText(words, { exact: true })).toBeAttached();
  }
  await expect.poll(place).toBeCloseTo(before, -1);
});

test('a long list shows its rows wherever the reader stands, also when they have moved', async ({
  member,
  server,
}) => {
  const { world } = server;
  const linxi = memberNamed(server, '林汐');
  // Each stands in both lists, but in different places.
  for (let n = 0; n < 300; n++) {
    const { uid, following } = addMember(world, { name: `同好 ${n}` });
    following.push(linxi.uid);
    linxi.following.push(uid);
  }
  const phone = await member('林汐');
  const { page, tap } = phone;
  await phone.goTo('我的');
  await phone.act('following');
  const area = page.locator('#stage .scroll');
  const isSeen = () =>
    page.evaluate(
      () => document.elementFromPoint(195, 500)?.closest('[data-list] > :not(.far)') !== null,
    );
  for (const [tab, part] of [
    ['关注我的', 0.5],
    ['我关注的', 0.2],
    ['关注我的', 0.8],
    ['我关注的', 0.5],
    ['关注我的', 0.3],
  ] as const) {
    await tap(page.getByRole('tab', { name: tab }));
    await expect.poll(isSeen).toBe(true);
    await area.evaluate((all, to) => {
      all.scrollTop = all.scrollHeight * to;
    }, part);
    await expect.poll(isSeen).toBe(true);
  }

  // A search counts only where it can be seen, and cleared.
  const friend = memberNamed(server, '砚秋');
  friend.following.push(...linxi.following.slice(-40));
  const other = await member('砚秋');
  await other.goTo('我的');
  await other.act('following');
  await other.write('搜索名字或编号', '没有这个人');
  await other.sees('没有找到这位同好');
  await other.tap(other.page.getByRole('tab', { name: '关注我的' }));
  await expect(other.page.locator('[data-list] > *').first()).toBeVisible();
});
