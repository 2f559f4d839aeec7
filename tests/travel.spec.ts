/*
 * Plays the travel vote on a native phone: once from the first claimed votes to the closing, once
 * on a bad line, and once with damaged replies. The clock is the page's own, so retries and the
 * closing come when a test moves it. The server's list of requests shows whether a double tap or a
 * retry was sent once or more often, which the screen alone would not reveal.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixture';
import type { Phone } from './phone';

/**
 * 26 hours before the vote closes, so it is open at first and one jump of the clock ends it.
 */
const SOON_OVER = new Date('2026-12-04T10:00:00+08:00');
const onTheWay = {
  native: true,
  before: (page: Page) => page.clock.install({ time: SOON_OVER }),
};

async function travel({ act, sees }: Phone): Promise<void> {
  await sees('消息');
  await act('travel-open');
}

test('a member earns votes, gives them to a region and sends a postcard', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐', onTheWay);
  const { page, tap, sees } = phone;
  const sent = (what: string) => server.requests.filter((one) => one.what === what);
  const fujian = page.locator('.tv-region', { hasText: '福建' });
  await server.as('林汐').ask('POST', '/api/checkin', {});
  await travel(phone);

  await tap('查看完整榜单（共 34 个地区）');
  await tap('收起榜单');
  await expect(page.getByText('查看完整榜单（共 34 个地区）')).toBeInViewport();

  // The keyboard takes the lower half of the screen.
  await page.setViewportSize({ width: 390, height: 420 });
  await phone.write('搜索省份名 / 简称', '闽');
  await expect(fujian.getByText('福建')).toBeInViewport();
  await phone.write('搜索省份名 / 简称', '');
  // Else the field would be brought into sight again while the member is on the way to the regions.
  await page.getByPlaceholder('搜索省份名 / 简称').blur();
  await page.setViewportSize({ width: 390, height: 844 });

  // The second tap must not answer the question that the first has brought up.
  await fujian.evaluate((card) => card.scrollIntoView({ block: 'end' }));
  await phone.tapTwice(fujian.getByText('投一票'));
  await sees('当前没有可用票数，先去完成旅行任务领取票数。');
  await tap('知道了');
  await sees('没有更多票数了，先完成旅行任务领取票数');
  await phone.tapTwice('领取 2 票');
  await sees('领取成功，+2 票');
  expect(sent('POST /api/travel/claim')).toHaveLength(1);

  await fujian.getByText('投五票').tap();
  await sees('当前只剩 2 票，确认后最多投出 2 票。');
  expect(await phone.shell.back()).toBe(true);
  await fujian.getByText('投五票').tap();
  await tap('确定投票');
  await sees('票数不足，原本要投 5 票，实际只投出 2 票');
  // The first question was left by the back key and sent nothing. The second sends the 5 asked
  // for, and the 2 actually cast come from the reply.
  expect(sent('POST /api/travel/vote').map(({ body }) => body)).toEqual([{ code: '35', count: 5 }]);
  await expect(page.locator('.tv-row.mine')).toContainText('福建');
  await sees('今日已投 2');

  await phone.write('说一句你想去的地方或想见到的场景', '去泉州听一夜的潮');
  await page.getByLabel('地区').selectOption('福建');
  // Held, so that the second tap falls while the first like is still on its way.
  const answer = faults.hold({ path: '/api/travel/message/like' });
  await phone.tapTwice(page.locator('[data-tv-like]').first());
  answer();
  await expect(page.locator('[data-tv-like]').first()).toHaveText('赞 43');
  await tap('发布');
  const postcard = page.locator('.tv-postcard').first();
  await expect(postcard).toContainText('去泉州听一夜的潮');
  await expect(postcard.locator('.tv-stamp')).toHaveText('闽福建');
  await expect(page.getByLabel('明信片')).toHaveValue('');
  await sees('领取 5 票');

  const report = page.locator('[data-tv-report]').nth(1);
  await report.tap();
  await expect(page.getByRole('dialog', { name: '举报留言' })).toBeFocused();
  await tap('取消');
  await expect(report, 'whoever has the screen read out is led back').toBeFocused();
  await report.tap();
  // Without the hold the reply could close the dialog before its disabled button is looked at.
  const reported = faults.hold({ path: '/api/reports' });
  await tap('广告引流');
  await expect(page.getByRole('button', { name: '取消' }), 'what is on its way').toBeDisabled();
  reported();
  await sees('举报已提交，感谢你的反馈');
  await expect(page.getByRole('button', { name: '已举报' })).toBeDisabled();

  await tap('生成投票链接');
  await tap('复制投票链接');
  const [[link = ''] = []] = await phone.shell.calls('copy');
  // Fetching the link plays the fan who received it; this visit is the one share shown below.
  expect((await page.request.get(String(link))).ok()).toBe(true);
  // Held until news(), so the share count and the closing have to show without a fresh overview.
  const news = faults.hold({ path: '/api/travel/overview' });
  await tap('生成投票链接');
  await sees('已分享 1 位同好');

  // The day ends while the page stands.
  await page.clock.setSystemTime(new Date('2026-12-05T12:00:00+08:00'));
  await fujian.getByText('投一票').tap();
  await sees('投票已于 12 月 5 日 12:00 截止，感谢参与');
  news();
  expect(await phone.shell.back()).toBe(true);
  await expect(page.locator('#tvLayer')).toBeHidden();
  await travel(phone);
  await sees('投票已结榜');
  await sees('已结榜 · 仅可查看');
  await expect(page.locator('[data-tv-claim]'), 'votes that nobody can cast').toHaveCount(0);
});

test('on a bad line the journey stands as it was, and its numbers are those of the server', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐', onTheWay);
  const { page, tap, sees } = phone;
  const asked = () =>
    server.requests.filter((one) => one.what === 'GET /api/travel/overview').length;
  const path = '/api/travel/overview';
  faults.fail(404, { path, times: 3 });
  await travel(phone);
  await sees('正在加载活动…');
  await expect.poll(asked).toBe(1);
  // The first 404 is followed by one retry of the app's own; only the second is put to the member.
  await page.clock.runFor(1600);
  await sees('活动还在准备，稍后再进来看看');
  expect(asked()).toBe(2);
  await tap('重新加载');
  await expect.poll(asked).toBe(3);
  // Going back has to call off the retry after the third 404: five seconds later the count is
  // still 3. The faults are then used up, and the next visit loads.
  await tap('返回');
  await page.clock.runFor(5000);
  expect(asked()).toBe(3);

  await server.as('林汐').ask('POST', '/api/checkin', {});
  await travel(phone);
  await tap('领取 2 票');
  await sees('累计获得 2');
  // The vote arrives and only its answer is lost. Finding out must not cast it again, so the day's
  // total is 1, not 2.
  faults.loseReply({ path: '/api/travel/vote', times: 1 });
  await page.locator('[data-tv-vote="51"][data-count="1"]').tap();
  await tap('确定投票');
  await sees('投票成功，已投 1 票');
  await sees('今日已投 1');
  await tap('返回');

  // The overview fails now, so the 1 must come from what the phone kept.
  const end = faults.fail(500, { path });
  await travel(phone);
  await sees('今日已投 1');
  end();
  await tap('返回');

  await travel(phone);
  await phone.write('说一句你想去的地方或想见到的场景', '去泉州听');
  await phone.leave();
  await page.reload();
  await travel(phone);
  await expect(page.getByLabel('明信片')).toHaveValue('去泉州听');
  await tap('返回');

  server.world.sessions.clear();
  await travel(phone);
  await sees('登录状态已失效，请重新登录');
  await tap('返回');
  // Counted after the visit that found the session gone: from then on the phone asks for the
  // sign-in without a request.
  const before = asked();
  await travel(phone);
  await sees('登录账号后即可领取任务票数、为家乡投票并参与留言。');
  expect(asked()).toBe(before);
  await tap('去登录');
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible();
});

test('no reply of the server breaks the journey or adds to it', async ({ member, faults }) => {
  const phone = await member('林汐', { ...onTheWay, at: '&travel_token=trip_7' });
  await travel(phone);
  await phone.sees('你来自同好的分享，可直接在浏览器投票');
  // The controls after good replies are the measure: a damaged reply may take some away, but must
  // not add one, such as a button written into a text.
  const controls = await phone.controls();
  for (const malice of ['markup', 'ids', 'huge', 'types', 'missing'] as const) {
    await phone.tap('返回');
    const end = faults.hostile(malice, { path: '/api/travel' });
    // Awaited below, so that the controls are read after the damaged messages have arrived and not
    // from the earlier visit.
    const refreshed = phone.page.waitForResponse(/travel\/messages/);
    await travel(phone);
    await refreshed;
    await phone.sees('参与路线');
    const now = await phone.controls();
    expect(
      now.filter((name) => !controls.includes(name)),
      malice,
    ).toEqual([]);
    end();
  }
});
