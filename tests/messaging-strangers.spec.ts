import { expect, test } from './fixture';
import type { Phone } from './phone';

/** The names of all controls on the screens that show what strangers write. */
async function tour(phone: Phone): Promise<Set<string>> {
  const { page } = phone;
  const names = new Set<string>();
  const look = async (words: string | RegExp) => {
    await phone.sees(words);
    for (const name of await phone.controls()) names.add(name);
  };
  await look('全部会话');
  await phone.tap('邮箱');
  await look('通知与回复');
  await phone.tap(page.locator('.mail-item').nth(1));
  await look('邮件详情');
  await phone.tap('返回');
  await phone.tap('返回');
  await phone.tap('发起新的会话');
  await phone.tap('搜索添加码');
  await phone.write('用户编号、用户名或群聊码', '一');
  await phone.page.keyboard.press('Enter');
  await expect(phone.page.locator('#friendInput'), 'the keyboard is gone').not.toBeFocused();
  await phone.tap('查找');
  await look(/编号 \d+/);
  await phone.tap(page.locator('.found-member').first());
  await look('信誉良好');
  await phone.tap('返回');
  await phone.tap('返回');
  await phone.tap(page.locator('.chat-item').filter({ hasText: '《听潮》歌词组' }));
  await phone.tap(page.locator('.nav [data-act="chat-more"]'));
  await phone.tap('入群申请');
  await look('想帮忙校对');
  await phone.tap('返回');
  await phone.tap('返回');
  return names;
}

test('whatever strangers write stays words', async ({ member, faults }) => {
  const phone = await member('林汐');
  const plain = await tour(phone);
  faults.hostile('markup');
  await phone.page.reload();
  const now = await tour(phone);
  expect([...now].filter((name) => !plain.has(name))).toEqual([]);
});
