import { expect, test } from './fixture';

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
