import type { Page } from '@playwright/test';
import type { Standin } from '../standin/server';
import { expect, test } from './fixture';
import type { Phone } from './phone';

/** 砚秋's newest post, on which six comments stand. */
const WORDS = '收官那晚的月亮';

async function openPost({ page, goTo, sees }: Phone, words = WORDS): Promise<void> {
  await goTo('社区');
  await page.locator('.post-body').filter({ hasText: words }).first().tap();
  await sees('帖子详情');
}

function postOf(server: Standin, words = WORDS) {
  const post = server.world.posts.find(({ text }) => text.includes(words));
  if (!post) throw new Error(`nobody has written ${words}`);
  return post;
}

const field = (page: Page) => page.locator('#cmInput');
/** The dialog's button; own comments have one of that name too. */
const confirm = ({ page, tap }: Phone) =>
  tap(page.getByRole('dialog').getByRole('button', { name: '删除', exact: true }));

/** Sheets and dialogs fade; until then the page holds two of each button. */
const overlaysGone = (page: Page) => expect(page.locator('.sheet, .dialog')).toHaveCount(0);

const rows = (page: Page, words: string) => page.locator('.cm-row').filter({ hasText: words });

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
  await expect(rows(page, '水面真静')).toHaveCount(1);
  await expect(field(page)).toHaveValue('水面真静，再看一遍');
  expect(postOf(server).comments.filter(({ text }) => text === '水面真静')).toHaveLength(1);

  faults.fail(503, { path, times: 1 });
  await tap('发送');
  await sees('服务器繁忙，请稍后重试');
  await expect(rows(page, '再看一遍')).toHaveCount(0);
  await expect(field(page)).toHaveValue('水面真静，再看一遍');

  // The server stores it, but the phone does not learn so.
  faults.loseReply({ path, times: 1 });
  await tap('发送');
  await sees('网络连接失败，请检查网络后重试');
  for (const comment of postOf(server).comments) comment.ts -= 60_000;
  await tap('发送');
  await expect(field(page)).toHaveValue('');
  await expect(rows(page, '再看一遍')).toHaveCount(1);
  expect(postOf(server).comments.filter(({ text }) => text.includes('再看'))).toHaveLength(1);
});

test('comments of others come in without disturbing who reads and writes', async ({
  member,
  server,
}) => {
  const post = postOf(server);
  const [first] = post.comments;
  const yanqiu = server.as('砚秋');
  for (let i = 0; i < 40; i++) await yanqiu.comment(post.id, `第 ${i} 盏灯`);
  const phone = await member('林汐');
  const { page, sees } = phone;
  await openPost(phone);

  const read = rows(page, '第 20 盏灯');
  // A finger on the last line lies close to the button that reports.
  await read.locator('.comment-text').tap({ position: { x: 115, y: 17 } });
  await sees('回复 @砚秋');
  await expect(field(page)).toBeFocused();
  await field(page).pressSequentially('这盏最亮');
  await field(page).press('ArrowLeft');
  await expect(read).toBeInViewport({ ratio: 1 });
  // Until the page has come to rest on the answered comment.
  const place = () => read.evaluate((row) => Math.round(row.getBoundingClientRect().top));
  let before = await place();
  await expect
    .poll(async () => {
      const last = before;
      before = await place();
      return before - last;
    })
    .toBe(0);

  const answer = { text: '上面又有人说话', replyTo: first?.ts };
  await yanqiu.ask('POST', `/api/posts/${post.id}/comments`, answer);
  await sees('47 条评论');
  expect(await place()).toBe(before);
  const thanks = { uid: server.as('半盏茶').uid, text: '谢谢！' };
  for (const [i, { ts }] of post.comments.slice(0, 2).entries()) {
    const comment = { ...thanks, cid: `c${i}`, ts: Date.now() + i, replyTo: ts };
    server.push('林汐', { type: 'comment', postId: post.id, comment });
  }
  await expect(rows(page, thanks.text)).toHaveCount(2);
  await field(page).press('x');
  await expect(field(page)).toHaveValue('这盏最x亮');
  await expect(read).toHaveClass(/is-replying/);

  // The answer to the first comment stands in its thread, above everything that was written before it.
  await expect(page.locator('.cm-thread').first()).toContainText('上面又有人说话');
  await field(page).press('Enter');
  await expect(page.locator('.cm-thread').filter({ has: read })).toContainText('这盏最x亮');
  await expect(page.locator('#replyStrip')).toHaveCount(0);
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

test('a report names its part and reason, and is made once', async ({ member, server }) => {
  const phone = await member('林汐');
  const { page, tap, sees } = phone;
  const { id, comments } = postOf(server);
  await openPost(phone);
  const report = async () => {
    await overlaysGone(page);
    await tap(rows(page, '请问簪子').getByText('举报'));
    await tap('这是我要举报的');
    await sees('请先勾选要举报的具体内容');
    await tap('这条评论');
    await tap('这是我要举报的');
    await tap('引战 / 不友善');
    await page.locator('#repDetail').fill(' 说了三遍 ');
    await tap('提交举报');
  };
  await report();
  await sees(/^举报已提交。/);
  await report();
  await sees('你已经举报过这条内容，请等待处理，不要重复举报');

  const question = comments.find(({ text }) => text.includes('请问簪子'));
  const sent = server.requests.filter(({ what }) => what === 'POST /api/reports');
  expect(sent.map(({ body }) => body)).toEqual([
    {
      kind: 'comment',
      targetId: `${id}|${question?.ts}`,
      reason: '引战 / 不友善',
      target: '评论：暮山紫',
      content: `${question?.text}（举报范围：这条评论）`,
      targetUid: question?.uid,
      detail: '说了三遍',
    },
  ]);
});

test("the menu of a post keeps it among the favourites, and deletes one's own", async ({
  member,
  server,
  faults,
}) => {
  const words = '给《云岫》填了一版新词';
  // Nobody tells the phone that the post is gone.
  faults.cut({ path: '/api/events' });
  const phone = await member('林汐');
  const { page, tap, sees } = phone;
  const openMenu = async () => {
    await overlaysGone(page);
    await tap(page.locator('.nav').getByRole('button', { name: '更多' }));
  };
  await openPost(phone, words);
  await openMenu();
  await tap('收藏');
  await sees('已收藏，可在「我的收藏」查看');
  await openMenu();
  await sees('取消收藏');
  await tap('删除帖子');
  faults.fail(500, { path: '/api/posts/', times: 1 });
  await confirm(phone);
  await sees('服务器繁忙，请稍后重试');
  await sees(words);

  const { id } = postOf(server, words);
  const letGo = faults.hold({ path: '/api/posts/' });
  for (const _ of ['once', 'again, since it still stands there']) {
    await openMenu();
    await tap('删除帖子');
    await confirm(phone);
  }
  letGo();
  await sees('社区工具栏');
  const asked = server.requests.filter(({ what }) => what === `POST /api/posts/${id}/delete`);
  expect(asked).toHaveLength(2);
  await expect(page.getByText(words)).toHaveCount(0);
  expect(server.world.posts.some(({ text }) => text.includes(words))).toBe(false);
});

test('pictures go with the comment they were chosen for, or nowhere', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  const { page, tap, sees, write } = phone;
  const uploads = '/api/media/upload';
  await openPost(phone, '《潮信》翻调第三版');
  await tap('表情');
  await tap(page.locator('.sticker-sheet.show').getByText('表情包'));
  await tap('来了来了');
  await expect(page.getByAltText('来了来了')).toHaveCount(1);
  await tap('返回');
  await openPost(phone);
  await expect(page.getByAltText('来了来了')).toHaveCount(0);
  await phone.choose('发送图片', 'i_shore.jpg');
  await sees('1/3');
  await write('友善评论，理性讨论', '我拍的');
  faults.fail(413, { path: uploads, times: 1 });
  await tap('发送');
  await sees('图片上传失败');
  await expect(field(page)).toHaveValue('我拍的');

  const letGo = faults.hold({ path: uploads });
  await tap('发送');
  await sees('上传中…');
  await tap('返回');
  await openPost(phone, '《潮信》翻调第三版');
  await write('友善评论，理性讨论', '这句还没写完');
  await phone.choose('发送图片', 'i_blink.gif');
  await tap('保留动图');
  await sees('1/3');
  letGo();
  await sees('评论发送失败');
  await expect(field(page)).toHaveValue('这句还没写完');
  await tap('发送');
  await expect(rows(page, '这句还没写完').getByAltText('评论图片')).toHaveCount(1);
  await expect(page.getByAltText('待发送图片')).toHaveCount(0);
  expect(postOf(server).comments).toHaveLength(6);

  await tap('返回');
  await openPost(phone);
  await expect(field(page)).toHaveValue('我拍的');
});

test('what was said while the line was down also comes to who is writing', async ({
  member,
  server,
}) => {
  const phone = await member('林汐');
  await openPost(phone);
  await field(phone.page).tap();
  await field(phone.page).fill('我想说');
  server.world.streams.cut();
  await server.as('砚秋').comment(postOf(server).id, '你听见了吗');
  await phone.sees('你听见了吗');
  await expect(field(phone.page)).toBeFocused();
  await expect(field(phone.page)).toHaveValue('我想说');
});

test('a comment that arrived from a tunnel does not wait in the field any more', async ({
  member,
  server,
  faults,
}) => {
  const { page, ...phone } = await member('林汐');
  await openPost({ page, ...phone });
  const leaveTunnel = faults.cut({ path: '/api/events' });
  server.world.streams.cut();
  faults.loseReply({ path: `/api/posts/${postOf(server).id}/comments` });
  await phone.write('友善评论，理性讨论', '进隧道了');
  await phone.tap('发送');
  await phone.sees('网络连接失败，请检查网络后重试');
  await expect(field(page)).toHaveValue('进隧道了');
  leaveTunnel();
  await expect(rows(page, '进隧道了')).toHaveCount(1);
  await expect(field(page)).toHaveValue('');
});

test('whoever reads an older post finds there what was said while the phone slept', async ({
  member,
  server,
}) => {
  const phone = await member('林汐', { native: true });
  await phone.goTo('社区');
  await phone.tap('加载更早帖子');
  const oldest = phone.page.locator('.post').last();
  await expect(phone.page.locator('.load-more')).toContainText('已加载全部');
  const id = (await oldest.getAttribute('data-id')) ?? '';
  await oldest.locator('.post-body').tap();
  await phone.sees('帖子详情');
  await phone.leave();
  server.world.streams.cut();
  await server.as('砚秋').comment(id, '现在还在听');
  await phone.comeBack();
  await phone.sees('现在还在听');
});

test('strangers cannot write their way out of a comment', async ({ member, server, faults }) => {
  const post = postOf(server);
  const [first] = post.comments;
  const yanqiu = server.as('砚秋');
  const say = (text: string) =>
    yanqiu.ask('POST', `/api/posts/${post.id}/comments`, {
      text,
      images: ['/media/i_shore.jpg'],
      replyTo: first?.ts,
    });
  await say('看图');
  const phone = await member('林汐');
  const { page, controls, sees } = phone;
  await openPost(phone);
  await rows(page, '看图').getByText('看图').tap();
  await sees('回复 @砚秋');
  const plain = await controls();

  for (const malice of ['markup', 'addresses', 'ids', 'types', 'missing', 'huge'] as const) {
    for (const seed of [1, 2, 3]) {
      const end = faults.hostile(malice, { seed });
      await say(`来者不善 ${malice} ${seed}`);
      end();
    }
  }
  await say('都来齐了');
  await expect(rows(page, '都来齐了')).toHaveCount(1);
  await expect(rows(page, '来者不善 markup')).not.toHaveCount(0);
  expect(await controls()).toEqual(plain);

  // Whom one answers is named in three places more.
  await rows(page, '来者不善 markup').first().locator('.cm-foot').getByText('回复').tap();
  await sees(/回复 @砚秋</);
  expect(await controls()).toEqual(plain);
});
