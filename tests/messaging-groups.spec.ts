import type { Locator } from '@playwright/test';
import { expect, test } from './fixture';
import type { Phone } from './phone';

const menu = ({ page }: Phone): Locator => page.locator('.nav [data-act="chat-more"]');
const chat = ({ page }: Phone, name: string): Locator =>
  page.locator('.chat-item').filter({ hasText: name });

test('a group is founded, found, joined, led and dissolved', async ({ member }) => {
  const [linxi, cat, xiaoman] = await Promise.all(
    ['林汐', '阿檀的猫', '小满未满'].map((name) => member(name)),
  );
  if (!linxi || !cat || !xiaoman) return;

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
  await linxi.say('欢迎');
  await expect(chat(cat, '冬日特典讨论组')).toContainText('林汐：欢迎');

  await linxi.tap(menu(linxi));
  await linxi.tap('发布群公告');
  await linxi.page.locator('.dialog-input').fill('周五交稿');
  await linxi.tap('保存');
  await linxi.tap(menu(linxi));
  await linxi.tap('群聊码共享 / 邀请进群');
  await linxi.tap('分享群聊码');
  const code = (await linxi.page.locator('.dialog h3').textContent())?.match(/\d{6}/)?.[0] ?? '';
  await linxi.tap('关闭');

  await xiaoman.tap('发起新的会话');
  await xiaoman.tap('搜索添加码');
  await xiaoman.write('用户编号、用户名或群聊码', code);
  await xiaoman.tap('查找');
  await xiaoman.sees(`群聊码 ${code} · 2 人`);
  await xiaoman.tap('申请加入');
  await xiaoman.page.locator('.dialog-input').fill('我会做海报');
  await xiaoman.tap('提交申请');
  await xiaoman.sees('申请已提交，等待群主审核');
  await xiaoman.tap('返回');

  await linxi.tap(menu(linxi));
  await linxi.tap('入群申请');
  await linxi.sees('我会做海报');
  await linxi.tap('通过');
  await linxi.sees('暂时没有入群申请');
  await linxi.tap('返回');
  await linxi.sees('小满未满 加入了群聊');

  await xiaoman.openChat('冬日特典讨论组');
  await xiaoman.sees('周五交稿');
  await xiaoman.say('大家好');
  await linxi.sees('大家好');
  await xiaoman.tap(menu(xiaoman));
  await xiaoman.tap('退出群聊');
  await xiaoman.tap('退出');
  await xiaoman.sees('已退出群聊');
  await expect(chat(xiaoman, '冬日特典讨论组')).toHaveCount(0);

  await cat.openChat('冬日特典讨论组');
  await linxi.tap(menu(linxi));
  await linxi.tap('解散群聊');
  await linxi.tap(linxi.page.locator('.dlg-ok'));
  await linxi.sees('无法在已解散的群聊中发送消息。');
  await cat.sees('该群聊已解散');
});
