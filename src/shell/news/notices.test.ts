import { expect, test } from 'vitest';
import { accountNotice } from './notices';

const NOW = new Date(2026, 0, 5, 0, 30).getTime();
const later = NOW + 60_000;

test.each([
  [{ muteUntil: later, msgBlockUntil: later }, '您已被禁言', `mute:${later}`],
  [
    { muteUntil: later, postBlockUntil: later },
    '您的账号当前受到多项限制',
    `mute:${later}|post:${later}`,
  ],
  [{ postBlockUntil: later }, '您已被限制发帖', `post:${later}`],
  [{ msgBlockUntil: later }, '您已被限制发送消息', `msg:${later}`],
  [{ banned: true, muteUntil: later }, '您的账号已被封禁', 'ban'],
])('restrictions %j are one notice', (account, title, key) => {
  expect(accountNotice(account, NOW)).toMatchObject({ title, key });
});

test('a notice says until when, and how to appeal', () => {
  expect(accountNotice({ muteUntil: later }, NOW)?.text).toBe(
    '禁言：至 2026/1/5 00:31:00，期间无法发帖、评论或发送消息。\n' +
      '如对处理结果有疑问，可在安全中心查看处罚详情并提交申诉。',
  );
  expect(accountNotice({ banned: true }, NOW)?.text).not.toContain('如对处理结果');
  expect(accountNotice({ muteUntil: NOW, banned: false }, NOW)).toBeNull();
});
