import type { Standin } from '../standin/server';
import { type Name, onTop, play } from './deeds';
import { expect, test } from './fixture';
import { field, openPost } from './thread';

const FRIEND = '砚秋';
const NO_ANSWER = '网络连接失败，请检查网络后重试';
const reportsBy = ({ world, as }: Standin, name: Name): number =>
  world.reports.filter(({ byUid }) => byUid === as(name).uid).length;

/** Messages, which the phone repeats by itself, are played with their delivery. */
play({
  'a post': {
    path: '/api/posts',
    open: ({ goTo }) => goTo('社区'),
    async begin({ page, tap, write }) {
      const again = page.getByText('重新发送');
      if (await again.isVisible()) return again;
      await tap(page.locator('[data-act="go-compose"]').first());
      await write('记录你的二创进度、作品或想法…', '风停了');
      return page.getByText('发布', { exact: true });
    },
    failed: /网络/,
    done: '发布成功，帖子已公开',
    async returns({ page, tap }) {
      const own = page.locator('.post', { hasText: '风停了' }).filter({ hasText: '阿檀的猫' });
      await expect(own).toHaveCount(1);
      await tap(page.locator('[data-act="go-compose"]').first());
      await expect(page.locator('#composeText')).toBeEmpty();
    },
    count: ({ world, as }, name) =>
      world.posts.filter(({ uid, text }) => uid === as(name).uid && text === '风停了').length,
  },
  'a comment': {
    path: '/api/posts/',
    open: (phone) => openPost(phone),
    async begin({ page, write }) {
      await write('友善评论，理性讨论', '水面真静');
      return page.locator('.send');
    },
    unheard: NO_ANSWER,
    done: /水面真静.*删除/s,
    isRecalled: true,
    count: ({ world, as }, name) =>
      world.posts
        .flatMap(({ comments }) => comments)
        .filter(({ uid, text }) => uid === as(name).uid && text === '水面真静').length,
    agrees: ({ page }) => expect(field(page)).toHaveValue(''),
  },
  'a report': {
    path: '/api/reports',
    open: ({ goTo }) => goTo('社区'),
    async begin(phone) {
      const { page, tap } = phone;
      const send = onTop(phone, '提交举报');
      if (await send.isVisible()) return send;
      await tap(page.locator('.post', { hasText: FRIEND }).first().locator('.post-av-tap'));
      await tap('举报');
      for (const step of ['举报用户名 / 昵称', '该用户', '这是我要举报的', '广告引流']) {
        await tap(step);
      }
      return send;
    },
    unheard: NO_ANSWER,
    done: '你已经举报过这条内容，正在审核',
    count: reportsBy,
  },
  'an application for a mark': {
    path: '/api/verify',
    async open({ act, tap, sees }) {
      await sees('消息');
      await act('verify');
      await tap('开始申请');
    },
    async begin({ page, write }) {
      await write('申请理由', '画水已经五年了');
      return page.getByText('提交', { exact: true });
    },
    unheard: NO_ANSWER,
    done: '你的认证申请正在审核，请耐心等待',
    count: reportsBy,
  },
  'a sticker': {
    path: '/api/stickers',
    open: ({ openChat }) => openChat(FRIEND),
    async begin(phone) {
      await phone.tap('表情');
      await phone.tap(phone.page.locator('.sticker-sheet.show').getByText('表情包'));
      await phone.tap('上传表情包');
      return onTop(phone, '选择图片');
    },
    file: 'i_blink.gif',
    done: '已提交审核',
    count: ({ world, as }, name) =>
      world.stickers.filter(({ uid, status }) => uid === as(name).uid && status === 'pending')
        .length,
  },
});

test('what leaves no trace is not called failed when only its answer is lost', async ({
  member,
  faults,
}) => {
  const phone = await member('林汐');
  await phone.sees('消息');
  for (const [action, path, words, send, unsure] of [
    ['feedback', '/api/support', '发帖时相册选不了', '提交', '网络不稳定，不确定反馈是否已经提交'],
    [
      'delete-account',
      '/api/account/delete-request',
      '我自愿申请注销账号',
      '提交申请',
      '网络不稳定，不确定注销申请是否已经提交',
    ],
  ] as const) {
    await phone.act(action);
    await phone.page.locator('.dialog.show .dialog-input').fill(words);
    faults.loseReply({ path, times: 1 });
    await phone.tap(send);
    await phone.sees(unsure);
    await phone.tap(phone.page.locator('.dialog.show .dlg-cancel'));
  }
});
