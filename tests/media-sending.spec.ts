/*
 * Sends pictures and films from a phone and follows them until they stand in a chat, on the
 * sender's page, on the receiver's page or in the server's list of requests. The usual path is to
 * open a chat, let attach bring up the sheet, and pass the label it returns to choose together
 * with a file. The faults have to be set before the step that is to meet them, since they refuse,
 * hold or lose the replies on a path. The last test takes choose to the profile page, where a
 * photo goes through a cropping step before it is uploaded.
 */
import { readFile, unlink } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from './fixture';
import { memberNamed } from './members';
import { type Chosen, MEDIA, ownFile, type Phone, UNREADABLE } from './phone';

/** Opens the sheet of the chat, where pictures and films are chosen. */
async function attach(phone: Phone): Promise<string> {
  // The sheet has to be open before choose looks for the label. Callers therefore await attach
  // inside the argument list of choose, which runs it first.
  await phone.tap('发送图片或视频');
  return '图片 / 视频';
}

test('what is chosen for a chat arrives in that chat, once', async ({ server, member, faults }) => {
  const linxi = await member('林汐');
  const yanqiu = await member('砚秋');
  await yanqiu.openChat('林汐');
  await linxi.openChat('砚秋');

  const pictures = yanqiu.page.locator('.msg:not(.mine) .msg-img-box');
  // Two pictures from the other side are there before anything is chosen, so a count of three
  // below means that exactly one has been added.
  await expect(pictures).toHaveCount(2);
  // While the phone's files were open, its member has gone to another chat.
  await linxi.choose(await attach(linxi), 'i_moon_gate.jpg', async () => {
    await linxi.page.locator('[data-act="go-back"]').tap();
    await linxi.openChat('阿檀的猫');
  });
  // This page still shows the chat in which the choosing began. A picture sent to whichever chat
  // is open once the file is picked would never raise this count.
  await expect(pictures).toHaveCount(3);
  await expect(pictures.last()).toHaveClass(/is-loaded/);

  await linxi.page.locator('[data-act="go-back"]').tap();
  await linxi.openChat('砚秋');
  faults.fail(403, { path: '/api/media/upload', times: 1, error: '暂无上传权限' });
  await linxi.choose(await attach(linxi), 'v_lake.mp4');
  await linxi.sees('暂无上传权限');
  // A message whose reply is lost looks unsent to the phone, which may post it again. The receiver
  // must still end up with one film.
  faults.loseReply({ path: '/api/chats/', method: 'POST', times: 2 });
  await linxi.tap('未发送 · 重试');
  await expect(yanqiu.page.locator('.msg .qnl-video')).toHaveCount(1);

  // What is compared holds the method and the path, and the path names the chat. A set of size one
  // shows that the picture, the film and any repeats went to the same chat.
  const sent = server.requests.filter(({ what }) => /^POST .*\/messages$/.test(what));
  expect(new Set(sent.map(({ what }) => what)).size).toBe(1);
  await linxi.choose(await attach(linxi), 'v_turn.webm');
  await linxi.sees('清晰度偏低，请选择短边 480px 以上的视频');
  await linxi.choose(await attach(linxi), UNREADABLE);
  await linxi.sees('图片读取失败，请换一张');
});

test('the screenshot of a whole talk can be read by whoever gets it', async ({ member }) => {
  const linxi = await member('林汐');
  const yanqiu = await member('砚秋');
  await yanqiu.openChat('林汐');
  await linxi.openChat('砚秋');
  const drawn = await linxi.page.evaluate(() => {
    const canvas = document.createElement('canvas');
    // At the 390 pixels of width expected below, this picture is 18,756 × 390 / 1,080, or about
    // 6,773 pixels high. It can be read only by scrolling.
    Object.assign(canvas, { width: 1080, height: 18_756 }).getContext('2d');
    return canvas.toDataURL().split(',')[1] ?? '';
  });
  const buffer = Buffer.from(drawn, 'base64');
  await linxi.choose(await attach(linxi), { name: '聊天.png', mimeType: 'image/png', buffer });

  const pictures = yanqiu.page.locator('.msg:not(.mine) .msg-img-box');
  await expect(pictures).toHaveCount(3);
  await yanqiu.tap(pictures.last());
  const page = yanqiu.page.locator('.viewer-stage');
  // The full width proves that the picture was not shrunk until its height fitted. The box is null
  // until the picture is visible, hence the poll.
  await expect.poll(async () => (await page.locator('img').boundingBox())?.width).toBe(390);
  // Pushes the finger up by five times 40 pixels, 200 in all, and asks for a scroll of more than
  // 50, which leaves room for what is lost before the scroll sets in. The start is read anew on
  // each call, so calls can follow one another.
  const readOn = async () => {
    const from = await page.evaluate((one) => one.scrollTop);
    const finger = await yanqiu.touch(page);
    for (let i = 0; i < 5; i++) await finger.moveBy(0, -40);
    await finger.lift();
    await expect.poll(() => page.evaluate((one) => one.scrollTop)).toBeGreaterThan(from + 50);
  };
  await readOn();
  // Two moves in a row are no double tap.
  await yanqiu.page.evaluate(() => Object.assign(globalThis, { isSecondTap: true }));
  await readOn();
  // Had the two moves counted as a double tap, the page would now have the scale of two that
  // tapTwice brings about below.
  await expect(page).toHaveCSS('transform', 'none');
  await yanqiu.tapTwice(page);
  await expect(page).toHaveCSS('transform', 'matrix(2, 0, 0, 2, 0, 0)');
  await readOn();
});

/** A film that plays, and is large enough to travel in parts. */
async function largeFilm(): Promise<Chosen> {
  const filling = Buffer.alloc(1024 * 1024);
  // An MP4 file is a row of boxes, each led by its length in four bytes, highest first, and a type
  // in four letters. Players skip a box of the type "free", so the film still plays but is
  // 1,048,576 bytes longer, which makes more than ten parts of 100,000.
  filling.writeUInt32BE(filling.length);
  filling.write('free', 4);
  const film = await readFile(join(MEDIA, 'v_lake.mp4'));
  return { name: '湖.mp4', mimeType: 'video/mp4', buffer: Buffer.concat([film, filling]) };
}

test('whoever sends several films on a slow line can still talk meanwhile', async ({
  server,
  member,
  faults,
}) => {
  server.world.partSize = 100_000;
  const linxi = await member('林汐');
  await linxi.openChat('砚秋');
  const films = linxi.page.locator('.msg.mine .qnl-video');
  const before = await films.count();
  // Until partsArrive is called no part gets its answer, so the three films are under way at the
  // same time.
  const partsArrive = faults.hold({ path: '/api/media/upload/part' });
  const film = await largeFilm();
  for (let n = 1; n <= 3; n++) {
    await linxi.choose(await attach(linxi), film);
    // Each film stands in the chat while its upload is still held. Waiting for it here keeps the
    // next choice from overtaking this one.
    await expect(films).toHaveCount(before + n);
  }
  const begun = () => server.requests.filter(({ what }) => what.endsWith('/upload/init')).length;
  await expect.poll(begun).toBe(3);
  await linxi.say('三段都在路上了');
  await expect(linxi.page.locator('.msg.mine').last()).toHaveText('三段都在路上了');
  // Three are still being sent, and these are the films: the words written after them did not have
  // to queue.
  await expect(linxi.page.locator('.sending')).toHaveCount(3);
  partsArrive();
  await expect(linxi.page.locator('.sending')).toHaveCount(0);
  await expect(linxi.page.locator('.retry')).toHaveCount(0);
});

test('a film that the phone has no more is chosen anew', async ({ member, faults }) => {
  const phone = await member('林汐');
  await phone.openChat('砚秋');
  // This file is deleted below, so it must not be the one in MEDIA that other tests read.
  const film = await ownFile('v_lake.mp4');
  faults.fail(403, { path: '/api/media/upload', times: 1, error: '暂无上传权限' });
  await phone.choose(await attach(phone), film);
  await phone.sees('暂无上传权限');
  await unlink(film);
  await phone.tap('未发送 · 重试');
  await phone.sees('这个文件已经不在了，请重新选择');
  // The first retry found out that the file is gone. The second, under the same label, leads to a
  // new choice, and that film takes the place of the old one, hence one film at the end and not
  // two.
  await phone.tap('未发送 · 重试');
  await phone.choose('重新选择', 'v_lake.mp4');
  await expect(phone.page.locator('.msg.mine .qnl-video')).toHaveCount(1);
  await expect(phone.page.locator('.sending, .retry')).toHaveCount(0);
});

test('a film that was taken back, or whose member has left, is not sent any further', async ({
  member,
  faults,
}) => {
  const phone = await member('林汐');
  const { page } = phone;
  await phone.openChat('砚秋');
  const upload = '/api/media/upload';
  // The hold is never let go here. The upload can therefore end only by being broken off, which
  // the browser reports as requestfailed.
  faults.hold({ path: upload });
  const films = page.locator('.msg.mine .qnl-video');
  const before = await films.count();
  const takeBack = async () => {
    const finger = await phone.touch(films.last());
    await phone.tap('撤回这条消息');
    await finger.lift();
  };
  const signOut = async () => {
    await phone.act('logout');
    await phone.tap('退出');
  };
  // Signing out has to come last, since it leaves no chat to choose in. The count of before + 1 in
  // the second round also shows that the film taken back in the first is gone.
  for (const end of [takeBack, signOut]) {
    const begun = page.waitForRequest(`**${upload}`);
    await phone.choose(await attach(phone), 'v_lake.mp4');
    await begun;
    await expect(films).toHaveCount(before + 1);
    // Set up before end is called, because an event that fires before anyone waits for it is
    // missed.
    const ended = page.waitForEvent('requestfailed', (one) => one.url().endsWith(upload));
    await end();
    await ended;
  }
});

test('a new face is cut from a photo, and only worn once the server has it', async ({
  server,
  member,
  faults,
}) => {
  const phone = await member('林汐');
  const { page, tap, sees } = phone;
  const me = memberNamed(server, '林汐');
  // The record is fetched once and its photo read again later, which works as long as the server
  // changes this same record.
  const before = me.photo;
  await phone.goTo('我的');
  await tap(page.locator('.hero-edit'));
  await tap(page.locator('.ed-camera'));
  await phone.choose('从相册选择', UNREADABLE);
  await sees('图片读取失败，请换一张');
  const open = async (): Promise<void> => {
    await tap(page.locator('.ed-camera'));
    await phone.choose('从相册选择', 'i_lake_lanterns.jpg');
    await sees('拖动图片调整位置，用滑杆缩放');
  };
  await open();
  await phone.shell.back();
  await expect(page.locator('#cropFrame')).toHaveCount(0);
  await sees('编辑资料');

  faults.fail(403, { path: '/api/media/upload', times: 1, error: '暂无上传权限' });
  await open();
  await tap('使用这张');
  await sees('暂无上传权限');
  expect(me.photo).toBe(before);

  await open();
  await page.getByLabel('缩放', { exact: true }).fill('200');
  // With a mouse: after a quick swipe the browser itself drops the next tap of a finger.
  await page.locator('#cropFrame').hover();
  await page.mouse.down();
  await page.mouse.move(0, 300);
  await page.mouse.up();
  // The browser gives the transform as six numbers, of which the fifth is the shift sideways. The
  // comma after -300 keeps the sixth, the shift downwards, from matching.
  await expect(page.locator('#cropImg')).toHaveCSS('transform', /, -300, /);
  await tap('使用这张');
  await sees('头像已更新');
  // Loads the face from the address that the server now holds. The natural size is that of the
  // file itself, whatever size the page shows it at, and decode fails if the file is no picture.
  const size = await page.evaluate(async (address) => {
    const face = new Image();
    face.src = address;
    await face.decode();
    return [face.naturalWidth, face.naturalHeight];
  }, me.photo);
  expect(size).toEqual([360, 360]);
});
