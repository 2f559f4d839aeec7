/*
 * Turns whatever a request threw into one sentence for the member, and sorts out two special
 * cases: a lost session and a journey that does not exist. The search goes from the surest sign to
 * the vaguest: status, exact code, code inside the message, loose wording. A general sentence is
 * the last resort, so raw English never reaches the screen.
 */
import { text } from '../../core/base/read';
import { refusalOf } from '../../core/server/request';

/** What the server's short refusals mean. */
const ERR_TEXT: ReadonlyMap<string, string> = new Map([
  ['quota', '今日投票已达每日上限，请明天再来'],
  ['no_votes', '可用票数不足，先完成任务领取票数'],
  ['bad_code', '地区信息有误，请刷新后重试'],
  ['not_done', '任务还未完成，继续加油'],
  ['claimed', '该任务已经领取过了'],
  ['bad_token', '邀请链接无效或已失效'],
  ['self', '不能给自己的家乡投票'],
  ['already', '今天已经给这个地区投过票了'],
]);
const CODE = new RegExp([...ERR_TEXT.keys()].join('|'), 'i');

const SIGN_IN_FIRST = '登录后参与活动';
export const NO_MORE_VOTES = '没有更多票数了，先完成旅行任务领取票数';

/** For refusals in words of their own; the first that fits. */
const WORDS: readonly (readonly [RegExp, string])[] = [
  [/no[\s_-]?votes|not\s+enough\s+votes|insufficient/i, NO_MORE_VOTES],
  [/quota|daily\s+limit|limit\s+reached/i, '今日投票已达每日上限，请明天再来'],
  [
    /failed to fetch|network\s*error|load failed|timeout|timed out|offline/i,
    '网络不稳定，请稍后重试',
  ],
  [
    /server\s+error|bad\s+gateway|service\s+unavailable|undefined|null|json/i,
    '服务暂时不可用，请稍后再试',
  ],
  [/登录/, SIGN_IN_FIRST],
];
const CHINESE = /^[\u4E00-\u9FA5]/;

/** Why an action failed, in words for members. */
export function errText(error: unknown): string {
  const otherwise = '操作失败，请稍后重试';
  // A request that ended without an error object still needs words.
  if (!error) return otherwise;
  const { status, data } = refusalOf(error);
  if (status === 401) return SIGN_IN_FIRST;
  const message = messageOf(error);
  const code = text(data.error) || message;
  const raw = message || code;
  // The exact code wins; otherwise one is looked for inside the message: "Error: NO_VOTES"
  // matches, is lowered to `no_votes` and finds its text.
  const known = ERR_TEXT.get(code) ?? ERR_TEXT.get(CODE.exec(raw)?.[0].toLowerCase() ?? '');
  if (known) return known;
  // Unknown messages are shown as they came only when they begin with a Chinese character.
  return WORDS.find(([sign]) => sign.test(raw))?.[1] ?? (CHINESE.test(raw) ? raw : otherwise);
}

/** The server knows the session no longer. */
export function isAuthError(error: unknown): boolean {
  const { status, data } = refusalOf(error);
  const code = text(data.error);
  return (
    status === 401 ||
    (/login|auth|session|token/i.test(code) && !ERR_TEXT.has(code)) ||
    /登录|已失效|unauthorize|login required|token expired|session expired/i.test(messageOf(error))
  );
}

/** The server does not have the journey yet. */
export function isMissing(error: unknown): boolean {
  return refusalOf(error).status === 404;
}

function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : '';
}
