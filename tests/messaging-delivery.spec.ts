import { expect, test } from './fixture';
import { signIn } from './members';
import { type Phone, stopClock } from './phone';

const field = ({ page }: Phone) => page.locator('#chatInput');
const messages = ({ page }: Phone) => page.locator('#chatScroll .bubble');
const SEND = { path: '/api/chats/', method: 'POST' };

/** Both read these words last, in this order, and nothing says that one was not sent. */
async function bothRead(phones: Phone[], words: string[]): Promise<void> {
  for (const phone of phones) {
    await expect
      .poll(async () => (await messages(phone).allTextContents()).slice(-words.length))
      .toEqual(words);
    await expect(phone.page.locator('.retry, .sending')).toHaveCount(0);
  }
}

/** Two members look at their private chat, or at a group. */
async function twoPhones(
  member: (name: string) => Promise<Phone>,
  group?: string,
): Promise<[linxi: Phone, cat: Phone]> {
  const [linxi, cat] = await Promise.all([member('林汐'), member('阿檀的猫')]);
  await linxi.openChat(group ?? '阿檀的猫');
  await cat.openChat(group ?? '林汐');
  return [linxi, cat];
}

test('messages arrive once and in order while the line keeps breaking', async ({
  member,
  faults,
}) => {
  const [linxi, cat] = await twoPhones(member);
  faults.loseReply({ ...SEND, times: 1 });
  await linxi.say('回执丢了');
  await linxi.say('第二句');
  await bothRead([linxi, cat], ['回执丢了', '第二句']);

  faults.cut({ ...SEND, times: 1 });
  await linxi.say('没送到，再来');
  await linxi.say('紧跟着的一句');
  await bothRead([linxi, cat], ['没送到，再来', '紧跟着的一句']);

  await Promise.all([linxi.say('同时'), cat.say('同时')]);
  await bothRead([linxi, cat], ['同时', '同时']);
});

test('a message whose replies are all lost still counts as sent when it comes back', async ({
  member,
  faults,
}) => {
  const [linxi, cat] = await twoPhones(member);
  faults.loseReply(SEND);
  let lost = 0;
  linxi.page.on('requestfailed', () => lost++);
  await linxi.say('一直没有回执');
  await expect.poll(() => lost).toBe(3);
  await bothRead([linxi, cat], ['它也在等你的词', '一直没有回执']);
  await expect(field(linxi)).toBeEmpty();
});

test('a message whose replies are lost in a tunnel does not wait in the field to go out twice', async ({
  member,
  server,
  faults,
}) => {
  const [linxi, cat] = await twoPhones(member);
  const tunnel = ['/api/events', '/api/chats'].map((path) => faults.cut({ path, method: 'GET' }));
  server.world.streams.cut();
  faults.loseReply(SEND);
  await linxi.say('进隧道了');
  await linxi.sees('消息未发出，点“重试”可再发一次');
  await expect(field(linxi)).toHaveText('进隧道了');
  for (const end of tunnel) end();
  await bothRead([linxi, cat], ['它也在等你的词', '进隧道了']);
  await expect(field(linxi)).toBeEmpty();
});

for (const button of ['未发送 · 重试', '发送']) {
  test(`a message that cannot leave keeps its words and goes out later, by ${button}`, async ({
    member,
    faults,
  }) => {
    const [linxi, cat] = await twoPhones(member);
    const heal = faults.fail(500, SEND);
    await linxi.say('山里没信号');
    await linxi.sees('消息未发出，点“重试”可再发一次');
    await expect(field(linxi)).toHaveText('山里没信号');
    heal();
    const letGo = faults.hold(SEND);
    await linxi.tapTwice(button);
    await expect(field(linxi)).toBeEmpty();
    await expect(linxi.page.getByText('请先输入内容')).toHaveCount(0);
    letGo();
    await linxi.sees('已发送');
    await bothRead([linxi, cat], ['它也在等你的词', '山里没信号']);
    await expect(field(linxi)).toHaveText('');
  });
}

test('a message on its way when the app ends is neither lost nor doubled', async ({
  member,
  faults,
}) => {
  const group = '翻调互助小组';
  const [linxi, cat] = await twoPhones(member, group);
  const letGo = faults.hold(SEND);
  await linxi.say('我先下线了');
  await linxi.leave();
  await linxi.page.reload();
  await linxi.openChat(group);
  await linxi.tap('未发送 · 重试');
  // Now both attempts reach the server.
  letGo();
  await linxi.sees('已发送');
  await bothRead([linxi, cat], ['第二段气口我标在工程里了', '我先下线了']);
});

test('a phone that slept through a long talk misses nothing of it', async ({
  member,
  server,
  faults,
}) => {
  const linxi = await member('林汐', { native: true });
  await linxi.openChat('阿檀的猫');
  await linxi.leave();
  const wake = faults.cut({ path: '/api/events' });
  server.world.streams.cut();
  const talk = Array.from({ length: 12 }, (_, i) => `睡着时的第 ${i + 1} 句`);
  for (const words of talk) await server.as('阿檀的猫').say('林汐', words);
  wake();
  await linxi.comeBack();
  await bothRead([linxi], ['它也在等你的词', ...talk]);
});

test('what was said while the line was down is not missing from a lively talk', async ({
  member,
  server,
  faults,
}) => {
  const linxi = await member('林汐', { before: (page) => page.clock.install() });
  await linxi.openChat('阿檀的猫');
  await bothRead([linxi], ['它也在等你的词']);
  // Nothing that asks at intervals brings it.
  await stopClock(linxi);
  const heal = faults.cut({ path: '/api/events' });
  server.world.streams.cut();
  const talk = Array.from({ length: 8 }, (_, i) => `热闹的第 ${i + 1} 句`);
  const [missed = '', ...later] = talk;
  await server.as('阿檀的猫').say('林汐', missed);
  heal();
  await expect.poll(server.world.streams.listeners).toContain(server.as('林汐').uid);
  for (const words of later) await server.as('阿檀的猫').say('林汐', words);
  await bothRead([linxi], ['它也在等你的词', ...talk]);
});

test('a message that has not left yet never goes out in the name of the next member', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐', { before: (page) => page.clock.install() });
  const { page } = phone;
  await phone.openChat('翻调互助小组');
  const letGo = faults.hold(SEND);
  faults.fail(502, { ...SEND, times: 1 });
  await phone.say('只有我会这么说');
  await phone.say('还有一句');
  await phone.act('logout');
  await phone.sees(/还有 2 条消息没有发出/);
  await phone.tap('退出');
  await signIn(phone, '205917', 'yunxiu26');
  await phone.sees('欢迎回来，阿檀的猫');

  const refusal = page.waitForResponse((reply) => reply.status() === 502);
  letGo();
  await (await refusal).finished();
  await page.clock.runFor(8000);
  await phone.catchesUp();
  const { uid } = server.as('阿檀的猫');
  const said = [...server.world.chats.values()].flatMap((chat) => chat.messages);
  expect(said.filter((one) => one.uid === uid).map((one) => one.text)).not.toContainEqual(
    expect.stringMatching(/只有我会这么说|还有一句/),
  );
});
