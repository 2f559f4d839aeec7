import { expect, test } from './fixture';
import { holdPhotos, UNREADABLE } from './phone';
import { confirm, field, openPost, overlaysGone, postOf, rows } from './thread';

test('a comment stands once, however often it is sent and whatever gets lost', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  const { page, sees, write, tap } = phone;
  const { id } = postOf(server);
  const path = `/api/posts/${id}/comments`;
  await openPost(phone);

  const letGo = faults.hold({ path });
  await write('友善评论，理性讨论', '水面真静');
  await phone.tapTwice(page.locator('.send'));
  await field(page).press('Enter');
  await expect(page.locator('.send')).toBeDisabled();
  await field(page).pressSequentially('，再看一遍');
  server.push('林汐', { type: 'post', post: postOf(server) });
  await expect(rows(page, '水面真静')).toHaveCount(1);
  letGo();
  await expect(page.getByRole('status').filter({ hasText: '评论已发送' })).toHaveCount(1);
  await expect(rows(page, '水面真静')).toHaveCount(1);
  await expect(field(page)).toHaveValue('水面真静，再看一遍');
  expect(postOf(server).comments.filter(({ text }) => text === '水面真静')).toHaveLength(1);

  faults.fail(503, { path, times: 1 });
  await tap('发送');
  await sees('服务器繁忙，请稍后重试');
  await expect(rows(page, '再看一遍')).toHaveCount(0);
  await expect(field(page)).toHaveValue('水面真静，再看一遍');

  // The server stores it, but the phone does not learn so, and its member first answers somebody else.
  faults.loseReply({ path, times: 1 });
  await tap('发送');
  await sees('网络连接失败，请检查网络后重试');
  await tap('返回');
  await openPost(phone, '《潮信》翻调第三版');
  await write('友善评论，理性讨论', '听到了');
  await tap('发送');
  await expect(rows(page, '听到了')).toHaveCount(1);
  await tap('返回');
  await openPost(phone);
  for (const comment of postOf(server).comments) comment.ts -= 60_000;
  await tap('发送');
  await expect(field(page)).toHaveValue('');
  await expect(rows(page, '再看一遍')).toHaveCount(1);
  expect(postOf(server).comments.filter(({ text }) => text.includes('再看'))).toHaveLength(1);
});

test('a comment goes with its answers, also while somebody answers it', async ({
  member,
  server,
  faults,
}) => {
  const post = postOf(server);
  await server.as('林汐').comment(post.id, '我先说一句');
  const own = post.comments.at(-1);
  const path = `/api/posts/${post.id}/comments`;
  await server.as('砚秋').ask('POST', path, { text: '接着说', replyTo: own?.ts });

  const linxi = await member('林汐', { before: (page) => page.clock.install() });
  const cat = await member('阿檀的猫');
  for (const phone of [linxi, cat]) await openPost(phone);
  await cat.tap(rows(cat.page, '接着说').getByText('回复', { exact: true }));
  await cat.sees('回复 @砚秋');

  const letGo = faults.hold({ path });
  for (const _ of ['once', 'again, since it still stands there']) {
    await overlaysGone(linxi.page);
    await linxi.tap(rows(linxi.page, '我先说一句').getByText('删除'));
    await confirm(linxi);
  }
  letGo();
  await linxi.sees('评论及 1 条回复已删除');
  const asked = server.requests.filter(({ what }) => what === `POST ${path}/${own?.ts}`);
  expect(asked).toHaveLength(1);
  await linxi.sees('6 条评论');
  await expect(cat.page.locator('#replyStrip')).toHaveCount(0);
  await expect(rows(cat.page, '接着说')).toHaveCount(0);

  // Word of a comment comes after it was deleted, and after the last list of posts.
  const list = linxi.page.waitForResponse(/\/api\/posts$/);
  await linxi.page.clock.runFor(8000);
  await list;
  const late = { uid: server.as('砚秋').uid, text: '慢了一步', ts: Date.now() };
  server.push('林汐', { type: 'comment', postId: post.id, comment: late });
  await linxi.sees('慢了一步');
  await linxi.page.clock.runFor(16_000);
  await linxi.sees('6 条评论');
});

test('pictures go with the comment they were chosen for, or nowhere', async ({
  member,
  server,
  faults,
}) => {
  const maker = /compress-image/;
  const phone = await member('林汐', {
    before: (page) => page.route(maker, (route) => route.abort()),
  });
  const { page, tap, sees, write } = phone;
  const uploads = '/api/media/upload';
  await openPost(phone, '《潮信》翻调第三版');
  await phone.choose('发送图片', 'i_shore.jpg');
  await sees('没有加载出来，请检查网络后再试一次');
  await page.unroute(maker);
  // Words that were refused keep nothing else there.
  const { id } = postOf(server, '《潮信》翻调第三版');
  faults.fail(503, { path: `/api/posts/${id}/comments`, times: 1 });
  await write('友善评论，理性讨论', '先说一句');
  await tap('发送');
  await sees('服务器繁忙，请稍后重试');
  await tap('表情');
  await tap(page.locator('.sticker-sheet.show').getByText('表情包'));
  await tap('来了来了');
  await expect(page.getByAltText('来了来了')).toHaveCount(1);
  await tap('返回');
  await openPost(phone);
  await expect(page.getByAltText('来了来了')).toHaveCount(0);
  await phone.choose('发送图片', UNREADABLE);
  await sees('图片读取失败，请换一张');
  await phone.choose('发送图片', 'i_shore.jpg');
  await sees('1/3');
  await write('友善评论，理性讨论', '我拍的');
  faults.fail(413, { path: uploads, times: 1 });
  await tap('发送');
  await sees('图片上传失败');
  await expect(field(page)).toHaveValue('我拍的');

  // Nobody has to wait below the post for their photo, nor before the next comment.
  let letGo = faults.hold({ path: uploads });
  await tap('发送');
  await sees('上传中…');
  await tap('返回');
  await openPost(phone, '《潮信》翻调第三版');
  await expect(field(page)).toHaveValue('先说一句');
  await expect(page.getByAltText('来了来了')).toHaveCount(0);
  await write('友善评论，理性讨论', '这句也是');
  await phone.choose('发送图片', 'i_blink.gif');
  await tap('保留动图');
  await sees('1/3');
  await tap('发送');
  letGo();
  await expect(rows(page, '这句也是').getByAltText('评论图片')).toHaveCount(1);
  await expect(page.getByAltText('待发送图片')).toHaveCount(0);
  await tap('返回');
  await openPost(phone);
  await expect(rows(page, '我拍的').getByAltText('评论图片')).toHaveCount(1);
  await expect(field(page)).toHaveValue('');

  // What fails after its post was left waits there, with whom it answers.
  await tap(rows(page, '请问簪子').getByText('回复', { exact: true }));
  await write('回复 @暮山紫…', '像这样');
  await phone.choose('发送图片', 'i_shore.jpg');
  letGo = faults.hold({ path: uploads });
  await tap('发送');
  await sees('上传中…');
  await tap('返回');
  await openPost(phone, '《潮信》翻调第三版');
  faults.fail(503, { path: `/api/posts/${postOf(server).id}/comments`, times: 1 });
  letGo();
  await sees('服务器繁忙，请稍后重试');
  await tap('返回');
  await openPost(phone);
  await expect(field(page)).toHaveValue('像这样');
  await expect(page.getByAltText('待发送图片')).toHaveCount(1);
  await tap('发送');
  await expect(rows(page, '像这样').getByAltText('评论图片')).toHaveCount(1);
  await expect(rows(page, '像这样')).toContainText('回复 @暮山紫');
});

test('a comment says what stood there at the tap, with the photo that was still being read', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  const { page, sees, tap } = phone;
  const read = await holdPhotos(phone);
  await openPost(phone);
  const answer = (row: number) =>
    tap(page.locator('.cm-row').nth(row).getByText('回复', { exact: true }));
  const [first, second] = postOf(server).comments;
  await answer(0);
  await field(page).fill('这张送你');
  await phone.choose('发送图片', 'i_blink.gif');
  await tap('只发静态首帧');
  await tap('发送');

  await answer(1);
  await field(page).fill('你那边也');
  const letGo = faults.hold({ path: '/api/media/upload' });
  read();
  await sees('上传中…');
  letGo();
  await expect(rows(page, '这张送你').getByAltText('评论图片')).toHaveCount(1);
  const sent = postOf(server).comments.at(-1);
  expect(sent).toMatchObject({ text: '这张送你', replyTo: first?.ts });
  await expect(field(page)).toHaveValue('你那边也');
  await expect(page.locator('.is-replying')).toHaveAttribute('data-ts', String(second?.ts));

  // Whoever takes the picture out again sends the words alone, and is not told that they failed.
  await phone.choose('发送图片', 'i_shore.jpg');
  const goOn = faults.hold({ path: '/api/media/upload' });
  await tap('发送');
  await sees('上传中…');
  await tap('移除图片');
  await tap('发送');
  await expect(field(page)).toHaveValue('');
  const uploaded = page.waitForResponse(/media\/upload/);
  goOn();
  await uploaded;
  await phone.catchesUp();
  await expect(rows(page, '你那边也')).toHaveCount(1);
  expect(await page.getByText('评论发送失败').count()).toBe(0);
});

test('a comment that arrived from a tunnel does not wait in the field any more', async ({
  member,
  server,
  faults,
}) => {
  const { page, ...phone } = await member('林汐');
  await openPost({ page, ...phone });
  const enterTunnel = (): (() => void) => {
    const leave = faults.cut({ path: '/api/events' });
    server.world.streams.cut();
    return leave;
  };
  let leaveTunnel = enterTunnel();
  faults.loseReply({ path: `/api/posts/${postOf(server).id}/comments` });
  await phone.write('友善评论，理性讨论', '进隧道了');
  await phone.tap('发送');
  await phone.sees('网络连接失败，请检查网络后重试');
  await expect(field(page)).toHaveValue('进隧道了');
  leaveTunnel();
  await expect(rows(page, '进隧道了')).toHaveCount(1);
  await expect(field(page)).toHaveValue('');

  // The phone ends the app, and with it the photo in the bar.
  await phone.choose('发送图片', 'i_shore.jpg');
  await phone.write('友善评论，理性讨论', '出隧道了');
  await phone.tap('发送');
  await expect.poll(() => postOf(server).comments.at(-1)?.text).toBe('出隧道了');
  await phone.leave();
  await page.reload();
  await openPost({ page, ...phone });
  await expect(rows(page, '出隧道了').getByAltText('评论图片')).toHaveCount(1);
  await expect(field(page)).toHaveValue('');

  // A sticker waits in the bar, also when it stands. Once it was taken out, the same again is another one.
  const stickers = () => postOf(server).comments.filter(({ text }) => text.includes('来了来了'));
  for (const standing of [1, 2]) {
    await phone.tap('表情');
    await phone.tap(page.locator('.sticker-sheet.show').getByText('表情包'));
    await phone.tap('来了来了');
    await phone.write('友善评论，理性讨论', '看');
    leaveTunnel = enterTunnel();
    await phone.tap('发送');
    await phone.sees('网络连接失败，请检查网络后重试');
    leaveTunnel();
    await expect(page.locator('.cm-row').getByAltText('来了来了')).toHaveCount(standing);
    await phone.tap('移除表情');
    await expect(field(page)).toHaveValue('');
    for (const comment of stickers()) comment.ts -= 60_000;
  }
});
