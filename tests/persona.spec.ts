import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import { memberNamed } from './members';
import type { Phone } from './phone';

/** Takes the choice A or B of each question, one letter a question. */
async function answer(phone: Phone, choices: string, from = 1): Promise<void> {
  for (const [i, choice] of [...choices].entries()) {
    await phone.sees(`NO. ${from + i}`);
    await phone.tap(phone.page.locator('.sv-choice').nth('AB'.indexOf(choice)));
  }
}

test('on a new phone the test begins without a name, and the games show the coins of the old one', async ({
  member,
  server,
  faults,
}) => {
  memberNamed(server, '林汐').hut = { name: '小汐', named: true, roomStart: 1, coins: 77 };
  const copy = faults.hold({ path: '/api/zhiri/state' });
  const phone = await member('林汐');
  await phone.act('activity-games');
  await phone.tap('去芷日计划');
  const badge = phone.page.locator('#gmCoin');
  await expect(badge).toHaveText('🪙 120');
  await phone.tap(phone.page.getByText('MBTI 人格测试', { exact: true }));
  copy();
  await phone.sees('人格澄音测试');
  await expect(badge).toHaveText('🪙 77');
});

const coins = ({ page }: Phone) =>
  page.evaluate(() => (globalThis as unknown as { G: App }).G.Zhiri?.info?.().coins ?? 0);

test('the way to the personality test leads through her hut, and its first result pays', async ({
  member,
  faults,
}) => {
  const phone = await member('林汐', { native: true });
  const { page, tap, sees } = phone;
  await phone.goTo('社区');
  await tap(page.locator('#svHome [data-sv=mbti]'));
  await tap('进入芷日计划测试');
  await sees('先给芷歌起个称呼，起好后再做 MBTI');
  await phone.write('输入一个称呼，最多 8 个字', '小汐');
  await tap('写好了，进小屋');

  await tap(page.locator('[data-mb-mode=short]'));
  const before = await coins(phone);
  await answer(phone, 'BBBB');
  await sees('NO. 5');
  await tap('‹ 上一题');
  await answer(phone, 'AAAAABBBB', 4);
  await sees('首次完成 MBTI · 获得 30 金币');
  // Without the second thoughts on the fourth it would be INFP.
  await expect(page.locator('.sv-type b')).toHaveText('INFJ');

  await tap('查看全部人格占比');
  await sees('实时统计 · 每 4 秒刷新');
  await expect(page.locator('.sv-dist.mine')).toContainText('INFJ');
  await tap('生成分享图');
  const picture = page.locator('.sv-share-card img');
  await expect(picture).toBeVisible();
  expect(
    await picture.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight]),
  ).toEqual([1080, 1440]);
  await tap('保存到相册');
  expect((await phone.shell.calls('saveImage'))[0]?.[0]).toBe(await picture.getAttribute('src'));
  expect(await phone.shell.back()).toBe(true);
  await expect(picture).toBeHidden();

  // Without an answer from the server the result stands all the same, and is not paid twice.
  faults.cut({ path: '/api/mbti/' });
  await tap('再测一次');
  await tap(page.locator('[data-mb-mode=long]'));
  await answer(phone, 'A'.repeat(24));
  await sees('已领取过首次奖励，重测不再发金币');
  await expect(page.locator('.sv-type b')).toHaveText('ESTJ');
  expect(await coins(phone)).toBe(before + 30);
  await tap('查看全部人格占比');
  await sees('预览样本');
  expect(await phone.shell.back()).toBe(true);
  await expect(page.locator('#svLayer')).toBeHidden();
});
