/*
 * Opens the community while the reply with the member's figures is held, checks that the feed
 * stays in place when it lands, then opens the board and returns to it with the server cut off.
 */
import { expect, test } from './fixture';

test('a member sees where their points come from, also while the server is away', async ({
  member,
  faults,
}) => {
  const phone = await member('林汐', { native: true, before: (page) => page.clock.install() });
  const { page, tap, sees } = phone;
  const score = page.locator('.sv-hero-score b');
  const goOn = faults.hold({ path: '/api/sonavel/me' });
  await phone.goTo('社区');
  const feedTop = () =>
    page
      .locator('.comm-feed')
      .boundingBox()
      .then((box) => box?.y);
  const before = await feedTop();
  goOn();
  await expect(page.locator('#svTopMini').getByText('你', { exact: true })).toBeVisible();
  expect(await feedTop(), 'the feed moved when the figures came').toBe(before);
  await tap(page.locator('#svHome [data-sv=board]'));
  await sees('全服数据实时同步');
  await expect(page.locator('.sv-top-list .me')).toContainText('林汐你');
  await expect(page.locator('.sv-ledger-group', { hasText: '签到' })).toContainText('+1');
  const points = await score.innerText();
  expect(await phone.shell.back()).toBe(true);

  // The score read before the cut is the yardstick: eleven seconds later, without the server, the
  // board still has to show it.
  faults.cut({ path: '/api/sonavel' });
  await page.clock.fastForward('00:11');
  await tap('去澄音榜');
  await sees('全服澄音榜');
  await expect(score).toHaveText(points);
});
