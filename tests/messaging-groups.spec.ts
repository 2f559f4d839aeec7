import { expect, test } from './fixture';
import { signIn } from './members';
import type { Phone } from './phone';

const openMenu = (phone: Phone) => phone.tap(phone.page.locator('.nav [data-act="chat-more"]'));
const type = ({ page }: Phone, words: string) => page.locator('.dialog-input').fill(words);
const group = ({ page }: Phone, name: string) =>
  page.locator('.chat-item').filter({ hasText: name });

const withClock = { before: (page: Phone['page']) => page.clock.install() };

test('a group is founded, found by its code and joined', async ({ member, server, faults }) => {
  const [linxi, xiaoman] = await Promise.all([member('林汐', withClock), member('小满未满')]);
  await linxi.tap('发起新的会话');
  await linxi.tap('发起群聊');
  await linxi.tap('创建');
  await linxi.sees('请填写群聊名称');
  await linxi.write('例如：冬日特典讨论组', '冬日特典讨论组');
  await linxi.tap('创建');
  await linxi.sees('发起群聊至少要选择一位好友（群主 + 好友共 2 人）');
  await linxi.tap(linxi.page.getByRole('checkbox', { name: '阿檀的猫' }));
  await linxi.tap('创建');
  await linxi.sees('2 人 · 群主 林汐');
  await linxi.say('我们开张了');

  await openMenu(linxi);
  await linxi.tap('群聊码共享 / 邀请进群');
  await linxi.tap('分享群聊码');
  const code = (await linxi.page.locator('.dialog h3').textContent())?.match(/\d{6}/)?.[0] ?? '';
  await linxi.tap('关闭');
  await xiaoman.tap('发起新的会话');
  await xiaoman.tap('搜索添加码');
  await xiaoman.write('用户编号、用户名或群聊码', code);
  await xiaoman.tap('查找');
  await xiaoman.tap('申请加入');
  await type(xiaoman, '我会做海报');
  await xiaoman.tap('提交申请');
  await xiaoman.sees('申请已提交，等待群主审核');
  await xiaoman.tap('返回');

  await openMenu(linxi);
  const heal = faults.cut({ path: '/api/groups/', method: 'GET' });
  await linxi.tap('入群申请');
  await linxi.sees('入群申请没有加载出来');
  heal();
  await linxi.tap('返回');
  // Opened twice on a slow line: the first request fails when the second has long brought the list.
  const fail = faults.hold({ path: '/api/groups/', method: 'GET', times: 1 });
  faults.fail(500, { path: '/api/groups/', method: 'GET', times: 1 });
  await openMenu(linxi);
  await linxi.tap('入群申请');
  await linxi.tap('返回');
  await openMenu(linxi);
  await linxi.tap('入群申请');
  await linxi.sees('我会做海报');
  const failed = linxi.page.waitForResponse((reply) => reply.status() === 500);
  fail();
  await failed;
  await linxi.catchesUp();
  await linxi.sees('我会做海报');
  // Somebody else asks while the page is open.
  const { groups } = Object(await server.as('砚秋').ask('GET', `/api/lookup?q=${code}`));
  const request = { id: groups[0].id, note: '我来画封面' };
  await server.as('砚秋').ask('POST', '/api/groups/join', request);
  await linxi.page.clock.runFor(8000);
  await linxi.sees('我来画封面');
  const asking = linxi.page.locator('.join-request');
  // The server decides, but the owner does not hear of it.
  const decide = faults.hold({ path: '/api/groups/', method: 'POST' });
  faults.loseReply({ path: '/api/groups/', method: 'POST', times: 1 });
  await linxi.tap(asking.filter({ hasText: '砚秋' }).getByText('拒绝'));
  await expect(asking, 'before the answer: nothing moves under the next tap').toHaveCount(1);
  decide();
  await linxi.tap('通过');
  await linxi.sees('暂时没有入群申请');
  await linxi.tap('返回');
  await linxi.sees('3 人 · 群主 林汐');
  await xiaoman.openChat('冬日特典讨论组');
  await linxi.say('欢迎');
  await xiaoman.say('大家好');
  await linxi.sees('大家好');
  await linxi.tap('返回');
  await expect(group(linxi, '冬日特典讨论组')).toContainText('小满未满：大家好');
});

test('a group whose founder hears no answer is founded once', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  await phone.tap('发起新的会话');
  await phone.tap('发起群聊');
  await phone.write('例如：冬日特典讨论组', '夜航');
  await phone.tap(phone.page.getByRole('checkbox', { name: '阿檀的猫' }));
  faults.loseReply({ path: '/api/chats/group', times: 1 });
  await phone.tap('创建');
  await phone.sees('2 人 · 群主 林汐');
  expect([...server.world.chats.values()].filter((chat) => chat.name === '夜航')).toHaveLength(1);

  // Whoever begins the next group meanwhile is not taken away from it.
  const begin = async (name: string) => {
    await phone.goTo('消息');
    await phone.tap('发起新的会话');
    await phone.tap('发起群聊');
    await phone.write('例如：冬日特典讨论组', name);
    await phone.tap(phone.page.getByRole('checkbox', { name: '阿檀的猫' }));
  };
  await phone.tap('返回');
  await begin('归航');
  const answer = faults.hold({ path: '/api/chats/group' });
  await phone.tap('创建');
  await phone.tap('返回');
  await begin('起雾');
  answer();
  await phone.sees('群聊已创建');
  await phone.tap('创建');
  await phone.sees('起雾');
  await phone.sees('2 人 · 群主 林汐');
});

test('whoever leads a group informs, invites and dissolves it; others may leave', async ({
  member,
  server,
  faults,
}) => {
  const name = '《听潮》歌词组';
  const [linxi, yanqiu] = await Promise.all([member('林汐'), member('砚秋', withClock)]);
  await Promise.all([linxi.openChat(name), yanqiu.openChat(name)]);
  await openMenu(linxi);
  await linxi.tap('修改群公告');
  await type(linxi, '周六定稿');
  faults.fail(500, { path: '/api/chats/', method: 'POST', times: 1 });
  await linxi.tap('保存');
  await linxi.sees('服务器繁忙，请稍后重试');
  await expect(linxi.page.locator('.dialog.show .dialog-input')).toHaveValue('周六定稿');
  await linxi.tap('保存');
  await linxi.sees('群公告已更新');
  await yanqiu.page.clock.runFor(8000);
  await yanqiu.sees('周六定稿');

  // What was begun on this phone does not hide the notice that another one has published since.
  await openMenu(linxi);
  await linxi.tap('修改群公告');
  await type(linxi, '周六不行');
  await linxi.shell.back();
  const [chat] = [...server.world.chats.values()].filter((one) => one.name === name);
  await server.as('林汐').ask('POST', `/api/chats/${chat?.id}/notice`, { notice: '周日定稿' });
  await linxi.sees('周日定稿');
  await openMenu(linxi);
  await linxi.tap('修改群公告');
  await expect(linxi.page.locator('.dialog.show .dialog-input')).toHaveValue('周日定稿');
  await linxi.tap('取消');

  await openMenu(linxi);
  await linxi.tap('群聊码共享 / 邀请进群');
  await linxi.tap('邀请互关好友');
  await expect(linxi.page.getByRole('button', { name: '发送邀请' })).toBeDisabled();
  await expect(linxi.page.getByRole('checkbox', { name: '砚秋' })).toHaveCount(0);
  await linxi.tap(linxi.page.getByRole('checkbox', { name: '阿檀的猫' }));
  await linxi.tap('发送邀请');
  await yanqiu.sees('阿檀的猫 加入了群聊');

  const slowly = faults.hold({ path: '/api/groups/', method: 'POST' });
  faults.loseReply({ path: '/api/groups/', method: 'POST', times: 1 });
  for (const _ of ['once', 'again, since nothing has changed yet']) {
    await openMenu(yanqiu);
    await expect(yanqiu.page.locator('.sheet.show')).not.toContainText('入群申请');
    await yanqiu.tap('退出群聊');
    await yanqiu.tap('退出');
    await expect(yanqiu.page.locator('.dialog')).toHaveCount(0);
  }
  slowly();
  await yanqiu.sees('已退出群聊');
  expect(server.requests.filter(({ what }) => what.endsWith('/leave'))).toHaveLength(1);
  await expect(group(yanqiu, name)).toHaveCount(0);
  await linxi.sees('砚秋 退出了群聊');
  await openMenu(linxi);
  await linxi.tap('解散群聊');
  await linxi.tap(linxi.page.locator('.dlg-ok'));
  await linxi.sees('无法在已解散的群聊中发送消息。');
  await openMenu(linxi);
  await linxi.sees('举报这个会话');
  await expect(linxi.page.locator('.sheet.show')).not.toContainText(/解散群聊|邀请|入群申请/);

  // Whoever is taken out of a group does not go on writing into it.
  await yanqiu.openChat('翻调互助小组');
  await yanqiu.write('输入消息', '我这边的气口');
  const { uid } = server.as('砚秋');
  for (const chat of server.world.chats.values()) {
    if (chat.code === '620415') chat.members = chat.members.filter((one) => one !== uid);
  }
  const nextPoll = await yanqiu.page.evaluate(() => Date.now() + 8000);
  await yanqiu.page.clock.pauseAt(nextPoll);
  await yanqiu.sees('会话不存在');
});

test('the group that a member is leaving stays with whoever signs in meanwhile', async ({
  member,
  faults,
}) => {
  const phone = await member('林汐');
  const name = '翻调互助小组';
  await phone.openChat(name);
  await openMenu(phone);
  await phone.tap('退出群聊');
  const answer = faults.hold({ path: '/api/groups/', method: 'POST' });
  const asked = phone.page.waitForResponse(/leave$/);
  await phone.tap('退出');
  await phone.act('logout');
  await phone.tap('退出');
  await signIn(phone, '205917', 'yunxiu26');
  await expect(group(phone, name)).toBeVisible();
  answer();
  await asked;
  await phone.catchesUp();
  await expect(group(phone, name)).toBeVisible();
  await expect(phone.page.getByText(/已退出群聊|退出失败/)).toHaveCount(0);
});
