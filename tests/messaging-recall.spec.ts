import type { Locator, Route } from '@playwright/test';
import { expect, test } from './fixture';
import { signIn } from './members';
import type { Phone, PhoneOptions } from './phone';

/** What others have taken back shows with the next list of chats. */
const WITH_CLOCK: PhoneOptions = { before: (page) => page.clock.install() };

const SEND = { path: '/api/chats/', method: 'POST' };

const held = ({ page }: Phone, words: string) => page.locator('.bubble').filter({ hasText: words });

async function recall(phone: Phone, message: string | Locator): Promise<void> {
  const finger = await phone.touch(typeof message === 'string' ? held(phone, message) : message);
  await phone.tap('撤回这条消息');
  await finger.lift();
}

test('a message can be taken back, also while it is on its way', async ({
  server,
  member,
  faults,
}) => {
  const [linxi, cat] = await Promise.all([
    member('林汐', WITH_CLOCK),
    member('阿檀的猫', WITH_CLOCK),
  ]);
  await linxi.openChat('阿檀的猫');
  await cat.openChat('林汐');

  await linxi.say('发错了');
  await cat.sees('发错了');
  await recall(linxi, '发错了');
  await linxi.sees('已撤回');
  await expect(held(linxi, '发错了')).toHaveCount(0);
  await cat.page.clock.runFor(8000);
  await cat.sees('林汐 撤回了一条消息');
  await expect(held(cat, '发错了')).toHaveCount(0);

  await linxi.say('撤不回的话');
  await cat.sees('撤不回的话');
  const heal = faults.fail(500, { ...SEND, error: '服务器正忙' });
  await recall(linxi, '撤不回的话');
  await linxi.sees('服务器正忙');
  await expect(held(linxi, '撤不回的话')).toBeVisible();
  heal();

  const me = server.as('林汐');
  const { chatId } = Object(await me.ask('POST', '/api/dm', { uid: server.as('阿檀的猫').uid }));
  await me.ask('POST', `/api/chats/${chatId}/messages`, { video: '/media/v_shore.webm' });
  const film = linxi.page.locator('.msg .qnl-video');
  await recall(linxi, film);
  await expect(film).toHaveCount(0);

  const letGo = faults.hold(SEND);
  await linxi.say('太快了');
  await recall(linxi, '太快了');
  letGo();
  await linxi.page.clock.runFor(8000);
  await expect(linxi.page.locator('.sys-text')).toHaveText(Array(3).fill('林汐 撤回了一条消息'));
  await expect(held(linxi, '太快了')).toHaveCount(0);
});

test('what was taken back stands in no list and no notice', async ({ member, server }) => {
  const { uid } = server.as('阿檀的猫');
  for (const { readAt } of server.world.chats.values()) readAt[uid] = server.world.now();
  const [linxi, cat] = await Promise.all([member('林汐'), member('阿檀的猫', { native: true })]);
  await expect(cat.page.locator('.tab-badge')).toHaveCount(0);
  await linxi.openChat('阿檀的猫');
  await linxi.say('只说给灯听');
  await cat.sees('只说给灯听');
  await cat.leave();
  await linxi.say('忘了它吧');
  await expect.poll(cat.shell.notices).toMatchObject([{ body: '忘了它吧' }]);
  await recall(linxi, '忘了它吧');
  await expect(cat.page.getByText('忘了它吧')).toHaveCount(0);
  expect(await cat.shell.notices(), 'another one may be among them').toHaveLength(1);
  await recall(linxi, '只说给灯听');
  await expect.poll(cat.shell.notices).toEqual([]);
  await cat.sees('林汐 撤回了一条消息');
  await expect(cat.page.locator('.tab-badge')).toHaveCount(0);
});

test('what was taken back on its way is not recalled in the name of the next member', async ({
  member,
}) => {
  const phone = await member('林汐');
  const { page } = phone;
  const sent = '**/api/chats/*/messages';
  await phone.openChat('阿檀的猫');
  const leaving = new Promise<Route>((hold) => void page.route(sent, hold, { times: 1 }));
  await phone.say('太快了');
  const route = await leaving;
  await recall(phone, '太快了');
  const response = await route.fetch();
  await phone.act('logout');
  await phone.tap('退出');
  await signIn(phone, '205917', 'yunxiu26');
  await phone.sees('欢迎回来，阿檀的猫');

  const recalls: string[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/recall')) recalls.push(request.url());
  });
  const answered = page.waitForResponse(sent);
  await route.fulfill({ response });
  await (await answered).finished();
  await phone.catchesUp();
  expect(recalls).toEqual([]);
});
