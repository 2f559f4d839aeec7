import { expect, test } from './fixture';
import type { Phone } from './phone';

const FOLLOW = { path: '/api/follow', method: 'POST' };

async function openChat(phone: Phone, name: string): Promise<void> {
  await phone.tap(phone.page.locator('.chat-item').filter({ hasText: name }));
  await expect(phone.page.locator('.nav-title')).toHaveText(name);
}

async function choose({ page, tap }: Phone, item: string): Promise<void> {
  await tap(page.getByLabel('更多'));
  // The last menu may still be fading.
  await tap(page.locator('.sheet.show .sheet-item', { hasText: item }));
  if (item !== '关注对方') await tap(page.locator('.dialog.show .dlg-ok', { hasText: item }));
}

/** What the chat says of the two, and whether a message can be written. */
async function areFriends(phones: Phone[], friends: boolean): Promise<void> {
  for (const { page } of phones) {
    await expect(page.locator('.nav-sub')).toHaveText(friends ? '互相关注' : '未互相关注');
    await expect(page.locator('#chatInput')).toBeEditable({ editable: friends });
  }
}

test('two members follow, leave and block each other, and both phones are right at once', async ({
  member,
  faults,
  server,
}) => {
  const phones = await Promise.all([member('林汐'), member('阿檀的猫')]);
  const [linxi, cat] = phones;
  await openChat(linxi, '阿檀的猫');
  await openChat(cat, '林汐');
  await areFriends(phones, true);

  const arrive = faults.hold(FOLLOW);
  await choose(linxi, '删除好友');
  await linxi.sees('已删除好友');
  await areFriends([linxi], false);
  await areFriends([cat], true);
  arrive();
  await areFriends(phones, false);

  faults.fail(403, { ...FOLLOW, error: '操作太频繁，请稍后再试', times: 1 });
  await choose(linxi, '关注对方');
  await linxi.sees('关注失败：操作太频繁，请稍后再试');
  await choose(linxi, '关注对方');
  await areFriends(phones, true);

  // The server does what it was asked, but the phone does not hear of it.
  faults.loseReply({ ...FOLLOW, times: 1 });
  await choose(cat, '删除好友');
  await cat.sees('取消关注失败：网络连接失败，请检查网络后重试');
  await areFriends(phones, false);

  await choose(linxi, '拉黑');
  await linxi.sees('已拉黑 阿檀的猫，对方无法查看你的动态或给你发消息');
  // Nothing leads to them but the way out of it, although they still follow.
  await linxi.sees('你已拉黑该用户。解除拉黑后可重新关注并恢复私信。');
  await expect(linxi.page.locator('#chatInput')).toBeHidden();
  await expect(linxi.page.getByText('回关')).toHaveCount(0);
  await choose(cat, '关注对方');
  await cat.sees('关注失败：对方暂时不接受你的关注');
  await choose(linxi, '解除拉黑');
  await linxi.sees('已解除拉黑');
  await choose(cat, '关注对方');
  await cat.sees('已关注，等待对方回关');
  await choose(linxi, '关注对方');
  await areFriends(phones, true);

  await linxi.tap('返回');
  const newFollowers = linxi.page.locator('.follow-card');
  await expect(newFollowers).toContainText('阿檀的猫 等 3 人 关注了你');
  await server.as('阿檀的猫').follow('林汐', false);
  await expect(newFollowers).toContainText('小满未满 等 2 人 关注了你');
});

test('two members who look each other up at the same table become friends', async ({ member }) => {
  const [one, other] = await Promise.all([member('小满未满'), member('阿檀的猫')]);
  const follow = async (phone: Phone, name: string) => {
    await phone.tap('发起新的会话');
    await phone.tap('搜索添加码');
    await phone.write('用户编号、用户名或群聊码', name);
    await phone.tap('查找');
    await phone.tap('关注');
    return phone.page.locator('.found-member .btn');
  };
  // This answer says that only one follows the other, and comes when that is true no longer.
  let answer = (): void => {};
  await one.page.route('**/api/friends', async (route) => {
    const response = await route.fetch();
    answer = () => void route.fulfill({ response });
  });
  const button = await follow(one, '阿檀的猫');
  await expect(button).toBeDisabled();
  // Whoever taps it again stays on the page.
  await button.tap({ force: true });

  await expect(await follow(other, '小满未满')).toHaveText('互相关注');
  await one.sees(/阿檀的猫.*已互相关注/);
  answer();
  await expect(button).toHaveText('互相关注');
});
