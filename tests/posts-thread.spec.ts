import { expect, test } from './fixture';
import { confirm, field, openPost, overlaysGone, postOf, rows } from './thread';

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
  // But for less than a pixel.
  await expect(read).toBeInViewport({ ratio: 0.99 });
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
  const items = await page.locator('.cm-row').allTextContents();
  const placeOf = (words: string) => items.findIndex((item) => item.includes(words));
  expect(placeOf('上面又有人说话')).toBeGreaterThan(0);
  expect(placeOf('上面又有人说话')).toBeLessThan(placeOf('第 0 盏灯'));
  await field(page).press('Enter');
  const below = page.locator('.cm-thread').filter({ has: read }).locator('.cm-children');
  await expect(below).toContainText('这盏最x亮');
  await expect(page.locator('#replyStrip')).toHaveCount(0);
});

test('the names of those who like a post come back to nobody who has begun to write', async ({
  member,
  server,
  faults,
}) => {
  const id = await server.as('林汐').post('谁还醒着');
  await server.as('砚秋').ask('POST', `/api/posts/${id}/like`, { on: true });
  const phone = await member('林汐');
  const { page, tap } = phone;
  await openPost(phone, '谁还醒着');
  const letGo = faults.hold({ path: `/api/posts/${id}/likes`, method: 'GET' });
  await tap(page.locator('.post-likes-row'));
  await tap('知道了');
  await overlaysGone(page);
  await field(page).fill('写到一半');
  const names = page.waitForResponse(/\/likes$/);
  letGo();
  await names;
  await phone.catchesUp();
  expect(await page.getByRole('dialog').count()).toBe(0);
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

test('an older post closes for whoever was blocked while they had it open', async ({
  member,
  server,
}) => {
  const phone = await member('阿檀的猫', { native: true });
  await phone.goTo('社区');
  await phone.tap('加载更早帖子');
  const post = phone.page.locator('.post', { hasText: '有人问写词要不要懂乐理' });
  await post.locator('.post-body').tap();
  await phone.sees('帖子详情');
  await phone.leave();
  // No event tells of this.
  const { uid } = server.as('阿檀的猫');
  await server.as('林汐').ask('POST', '/api/block', { uid });
  await phone.comeBack();
  await phone.sees('这条帖子已删除或不存在');
  await expect(post).toHaveCount(0);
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
