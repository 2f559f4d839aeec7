/*
 * Holds conversations between a phone and members who speak through the server, and checks what
 * the reader sees when words, history or connections come at an awkward moment. The field and the
 * bubbles are read from the page, while the server's world and its list of faults decide what
 * arrives, late or not at all. Where minutes or retries have to pass, the clock is installed
 * before the phone starts and then run by hand. A few tests reach the page's own global G through
 * the type Inside, to set off from within what a finger could not time exactly.
 */
import { expect, test } from './fixture';
import { memberNamed } from './members';
import { type Phone, stopClock } from './phone';

/**
 * The part of the page's global G that is called from within the page. The casts through unknown
 * only claim this shape, so a member renamed in the page makes a test fail when it runs, not when
 * it is compiled.
 */
interface Inside {
  G: {
    Store: { get(): { chats: { id: string; name: string }[] } };
    handleAction(name: string, id: string | null): void;
    refreshView(): void;
    fetchMissingHistory(): void;
  };
}

const field = ({ page }: Phone) => page.locator('#chatInput');
const messages = ({ page }: Phone) => page.locator('#chatScroll .bubble');

test('what is being typed survives whatever happens around it', async ({ member, server }) => {
  test.skip(Boolean(process.env.OLDEST), 'version 88 can imitate no input method');
  const linxi = await member('林汐');
  await linxi.openChat('阿檀的猫');
  const { keyboard } = linxi.page;
  const inputMethod = await linxi.page.context().newCDPSession(linxi.page);
  // Puts text into the field as an input method does, not yet accepted and with the caret at its
  // end. A further call replaces the text of the one before, and Input.insertText settles it: "ni
  // h" becomes "ni hao" and then 你好.
  const compose = (text: string) =>
    inputMethod.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    });

  await field(linxi).tap();
  await keyboard.insertText('好👍🏽');
  // Sets the caret between the character and the emoji, so the composing happens in the middle of
  // the text and not at its end, where a lost caret might go unnoticed.
  await keyboard.press('ArrowLeft');
  await compose('ni h');
  await server.as('阿檀的猫').say('林汐', '在写什么');
  await expect(messages(linxi).last()).toHaveText('在写什么');
  // Draws the page again while the input method is still at work. If that replaced the field or
  // its text, the composing would break off and the half-typed letters could stay behind.
  await linxi.page.evaluate(() => (globalThis as unknown as Inside).G.refreshView());
  await compose('ni hao');
  await inputMethod.send('Input.insertText', { text: '你好' });
  await expect(field(linxi)).toHaveText('好你好');
  // Emoji stand in the field as images, so the text above leaves them out. The one typed with a
  // skin tone has the plain sign in its alt.
  await expect(field(linxi).locator('img:last-child')).toHaveAttribute('alt', '👍');

  await linxi.tap('发送图片或视频');
  await linxi.tap('取消');
  await field(linxi).tap();
  await keyboard.press('Control+a');
  // An emoji takes two units of a string, so this is 501 long. A plain cut at 500 would split it
  // and leave half a sign after the 499 characters.
  await keyboard.insertText(`${'字'.repeat(499)}😀`);
  await expect(field(linxi)).toHaveText('字'.repeat(499));

  await keyboard.press('Control+a');
  await compose('zai jian');
  // Sent while the input method has not settled the text. What stands in the field goes out as it
  // is, and the field must be usable for the next words at once.
  await linxi.tap('发送');
  await expect(messages(linxi).last()).toHaveText('zai jian');
  await keyboard.type('ok');
  await keyboard.press('Enter');
  await expect(messages(linxi).last()).toHaveText('ok');
  await expect(field(linxi)).toBeEmpty();
  // Some keyboards hand over what was copied as if it had been typed.
  await keyboard.insertText('第一行\n第二行\n\n第四行');
  await keyboard.press('Enter');
  // The raw text is compared because toHaveText folds line breaks into spaces and would not notice
  // a lost empty line.
  await expect.poll(() => messages(linxi).last().innerText()).toBe('第一行\n第二行\n\n第四行');

  await keyboard.type('下次再说');
  await linxi.shell.back();
  await linxi.openChat('阿檀的猫');
  await expect(field(linxi)).toHaveText('下次再说');
  // Whoever opens a chat to read it wants no keyboard over it.
  await expect(field(linxi)).not.toBeFocused();
});

test('a long chat opens at its end, and keeps the place of whoever reads further up', async ({
  member,
  server,
  faults,
}) => {
  // The picture in the last message comes late and may change the height of the list after it was
  // scrolled down. The list must still stand at its end afterwards.
  faults.slow(400, { path: '/media/' });
  await server.as('阿檀的猫').say('林汐', '/media/i_shore.jpg');
  const linxi = await member('林汐');
  // Nobody says anything more, so nothing but the phone itself brings what failed to come.
  faults.fail(500, { path: '/api/chats/', method: 'GET', times: 1 });
  await linxi.openChat('阿檀的猫');
  const list = linxi.page.locator('#chatScroll');
  // How many pixels are left below what is in view: the whole height less the part scrolled past
  // and the part shown. It is rounded because scrollTop can be a fraction.
  const toEnd = () =>
    list.evaluate((one) => Math.round(one.scrollHeight - one.scrollTop - one.clientHeight));
  await expect(linxi.page.locator('.msg')).toHaveCount(30);
  await expect(list.locator('.msg-img-box').last()).toHaveClass(/is-loaded/);
  expect(await toEnd()).toBe(0);

  await list.evaluate((one) => {
    one.scrollTop = 0;
  });
  const reading = linxi.page.locator('.msg').first();
  // The row is remembered by its key, since it is no longer the first one after older rows have
  // joined above it.
  const key = await reading.getAttribute('data-hold');
  const place = await reading.boundingBox();
  await linxi.tap(linxi.page.getByText('查看更早消息'));
  await expect(linxi.page.locator('.msg')).toHaveCount(160);
  await server.as('阿檀的猫').say('林汐', '新的一句');
  await expect(messages(linxi).last()).toHaveText('新的一句');
  const same = linxi.page.locator(`[data-hold="${key}"]`);
  // With a precision of 0 the row may have moved by less than half a pixel, although 130 older
  // rows came in above it and a new one below.
  expect((await same.boundingBox())?.y).toBeCloseTo(place?.y ?? 0, 0);

  await linxi.say('我在');
  // One's own message, unlike that of somebody else, takes the reader down to the end.
  await expect.poll(toEnd).toBe(0);
});

test('a long absence leaves hundreds of rows to nobody but who reads further up', async ({
  member,
  server,
  faults,
}) => {
  const linxi = await member('林汐');
  const rows = linxi.page.locator('.msg');
  // Lets 151 messages pile up while the phone is cut off, 150 numbered ones and the last, then
  // ends the cut and waits until the last has arrived. Its words must differ from call to call, or
  // the wait could be met by the earlier ones.
  const miss = async (last: string) => {
    const end = faults.cut();
    server.world.streams.cut();
    for (let n = 0; n < 150; n++) await server.as('阿檀的猫').say('林汐', `${n}`);
    await server.as('阿檀的猫').say('林汐', last);
    end();
    await expect(messages(linxi).last()).toHaveText(last);
  };
  await linxi.openChat('阿檀的猫');
  await expect(rows).toHaveCount(30);
  await miss('你人呢');
  // The reader is at the end of the chat, so the 151 new messages leave the number of rows at 30.
  await expect(rows).toHaveCount(30);

  await linxi.page.locator('#chatScroll').evaluate((one) => {
    one.scrollTop = 0;
  });
  await miss('算了');
  // Whoever reads further up keeps the rows that are there and gets the new ones below: 30 + 151 =
  // 181. The button then adds 80 older ones, which makes 261.
  await expect(rows).toHaveCount(181);
  await linxi.tap(linxi.page.getByText('查看更早消息'));
  await expect(rows).toHaveCount(261);
});

test('older messages that fail to come are asked for at one pace', async ({ member, faults }) => {
  const phone = await member('林汐', { before: (one) => one.clock.install() });
  const { page } = phone;
  const path = '/api/chats/';
  // With no number of times given, the requests for history go on failing, so the phone has to
  // keep trying.
  faults.fail(500, { path, method: 'GET' });
  let asked = 0;
  page.on('request', (one) => {
    if (one.method() === 'GET' && one.url().includes(path)) asked++;
  });
  const passHalfSecond = async () => {
    await phone.catchesUp();
    await page.clock.runFor(500);
  };
  await phone.openChat('阿檀的猫');
  await stopClock(phone);
  // Every return of the event stream and every list of chats asks too.
  for (let n = 0; n < 6; n++) {
    await passHalfSecond();
    await page.evaluate(() => (globalThis as unknown as Inside).G.fetchMissingHistory());
  }
  // What was asked in the first six rounds does not count. In the eight half seconds that follow,
  // four seconds in all, at most two requests may go out, so the extra calls must not have left
  // several rows of retries running side by side.
  asked = 0;
  for (let n = 0; n < 8; n++) await passHalfSecond();
  expect(asked).toBeLessThan(3);
});

test('a first private message can be written while its chat is still being opened', async ({
  member,
  server,
  faults,
}) => {
  const linxi = await member('林汐');
  await linxi.openChat('砚秋');
  const letGo = faults.hold({ path: '/api/dm' });
  const { uid } = server.as('夜航船');
  await linxi.act('open-chat-direct', uid);
  await linxi.sees('你们还没有互相关注，本会话仅可发送 1 条消息');
  await linxi.say('你好，想请教');
  // The words cannot be sent while the request for the chat is held, and they have to stay in the
  // field.
  await linxi.sees('会话正在建立，请稍等一秒再发送');
  // The list of chats that comes now does not know this one yet.
  const list = linxi.page.waitForResponse(/api\/chats\?/);
  await server.as('晚来天欲雪').say('林汐', '在吗');
  server.push('林汐', { type: 'message', chatId: 'd0', from: uid, text: '？', ts: 1 });
  // Waits for the whole body of the list, not just its beginning, so that the held answer comes
  // after a list without this chat.
  await (await list).finished();
  letGo();
  await expect(field(linxi)).toHaveText('你好，想请教');
  // The chat may need a moment after the answer before it can send, so the tap is repeated. The
  // text has to match a single bubble, so a message sent twice would fail here.
  await expect(async () => {
    await linxi.tap('发送');
    await expect(messages(linxi)).toHaveText('你好，想请教', { timeout: 500 });
  }).toPass();
  await linxi.sees('你已发送过 1 条消息，对方尚未关注你，暂时无法继续发送。');
  await expect(field(linxi)).not.toBeEditable();
});

test('a chat opens again with the end of a mute, also an early one', async ({
  member,
  server,
  faults,
}) => {
  // Of followers their list tells it, but not everybody is one.
  faults.cut({ path: '/api/followers' });
  const cat = memberNamed(server, '阿檀的猫');
  const linxi = await member('林汐', { before: (page) => page.clock.install() });
  // Changes the server's record without a push. The phone learns of the mute by opening the
  // member's page, and then goes back to where it was.
  const hearOfMute = async (ms: number) => {
    cat.muteUntil = Date.now() + ms;
    await linxi.act('open-user', cat.uid);
    await linxi.sees('该账号已被禁言');
    await linxi.tap('返回');
  };
  await hearOfMute(600_000);
  await linxi.openChat('阿檀的猫');
  await linxi.sees('对方目前处于禁言状态');
  // The mute lasts 600 seconds, and 620 pass. The open chat has to free its field by itself, with
  // the 20 seconds left over as a margin.
  await linxi.page.clock.runFor(620_000);
  await expect(field(linxi)).toBeEditable();
  await linxi.tap('返回');
  await linxi.act('open-chat-direct', cat.uid);
  await expect(field(linxi)).toBeEditable();
  await linxi.tap('返回');

  await hearOfMute(86_400_000);
  // Ended on the server a day early, with no word of it pushed to the phone. Opening the chat has
  // to bring the news, since the end known to the phone is still far off.
  cat.muteUntil = 0;
  await linxi.openChat('阿檀的猫');
  await expect(field(linxi)).toBeEditable();
});

test('a message is announced where its reader is not looking, and counted until it is read', async ({
  member,
  server,
}) => {
  const linxi = await member('林汐', { native: true });
  const cat = server.as('阿檀的猫');
  const unread = linxi.page.locator('#tabbar .tab-badge').first();
  await expect(unread).toHaveText('8');
  await cat.say('林汐', 'server offline?');
  await linxi.sees('阿檀的猫：server offline?');
  await expect(unread).toHaveText('9');

  await linxi.openChat('阿檀的猫');
  await cat.say('林汐', '看到了吗');
  await expect(messages(linxi).last()).toHaveText('看到了吗');
  await linxi.leave();
  await server.as('砚秋').say('林汐', '画好了');
  await cat.say('林汐', '人呢');
  await expect.poll(linxi.shell.notices).toEqual([
    { title: '砚秋', body: '画好了' },
    { title: '阿檀的猫', body: '人呢' },
  ]);
  // While the phone hears of nothing, the open chat's own history may be the first to bring the next words.
  server.world.streams.cut();
  await cat.say('林汐', '那我先睡了');
  await expect.poll(linxi.shell.notices).toHaveLength(3);
  await linxi.comeBack();
  // The return clears the notices of both members, although the words of the one whose chat is
  // closed are still unread.
  await expect.poll(linxi.shell.notices).toEqual([]);
  await linxi.tap('返回');
  // Of the 9 unread, three belonged to the chat that was opened, and the other member has added
  // one since: 9 - 3 + 1 = 7. What came into the open chat during the absence counts as read after
  // the return.
  await expect(unread).toHaveText('7');
  // The server has to know of the reading too, with a time no older than ten seconds.
  await expect
    .poll(() => server.world.chats.get('d100156')?.readAt[server.as('林汐').uid])
    .toBeGreaterThan(Date.now() - 10_000);

  await linxi.leave();
  await cat.say('林汐', '只说给你听');
  await expect.poll(linxi.shell.notices).toHaveLength(1);
  await linxi.comeBack();
  await linxi.act('logout');
  await linxi.tap('退出');
  await expect.poll(linxi.shell.notices).toEqual([]);
});

test('faces that the phone still has come with the page, not after it', async ({ member }) => {
  const linxi = await member('林汐');
  await linxi.openChat('阿檀的猫');
  const faces = linxi.page.locator('.msg .avatar.is-loaded');
  await expect(faces.first()).toBeVisible();
  await linxi.tap('返回');
  // Opening the chat and counting happen in one go within the page, so no picture can finish
  // loading in between. The count covers the last five rows as they were first drawn.
  const late = await linxi.page.evaluate(() => {
    const { G } = globalThis as unknown as Inside;
    const chat = G.Store.get().chats.find(({ name }) => name === '阿檀的猫');
    G.handleAction('open-chat', chat?.id ?? null);
    return document.querySelectorAll('.msg:nth-last-child(-n + 5) .avatar.is-loading').length;
  });
  await expect(faces.first()).toBeVisible();
  expect(late).toBe(0);
});

test('older messages join above what can be read already', async ({ member, faults }) => {
  const linxi = await member('林汐');
  const letGo = faults.hold({ path: '/api/chats/', method: 'GET' });
  await linxi.openChat('翻调互助小组');
  const newest = messages(linxi).last();
  await expect(newest).toHaveText('第二段气口我标在工程里了');
  // Waits until the page has finished coming in, as a height measured during the movement would be
  // wrong.
  await expect(linxi.page.locator('.page.enter')).toHaveCount(0);
  const height = async () => (await newest.boundingBox())?.y ?? 0;
  const place = await height();
  letGo();
  await linxi.sees('今天有人交作业吗');
  expect(Math.abs((await height()) - place), 'moved by so many pixels').toBeLessThan(1);

  // A short one stands in the same place when all of it is there at once.
  const places: number[] = [];
  for (const _ of ['at first', 'again']) {
    await linxi.tap('返回');
    await linxi.openChat('收官夜拼图计划');
    await linxi.sees('一共 48 块，还剩 11 块没人认领');
    await expect(linxi.page.locator('.page.enter')).toHaveCount(0);
    // The locator searches anew, so it now measures the last bubble of this other chat. Both
    // openings must give the same number to the fraction, and the message of the check below names
    // them if they differ.
    places.push(await height());
  }
  expect(new Set(places).size, places.join()).toBe(1);
});
