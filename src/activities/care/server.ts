import { API } from '../../core/api';
import { type Fields, isRecord, text } from '../../core/base/read';
import { sameAccount } from '../../core/server/connection';
import { isForeign } from '../../core/server/http';
import { ApiError, type ReqOptions, refusalOf } from '../../core/server/request';

const GENERAL = '操作失败，请稍后重试';
const USED_UP = '今天的次数已用完，请明天再来';
const WRONG_LENGTH = '内容字数需要在规定范围内';
const REPLIED = '这封信已经回复过了';
export const ONLY_TODAY = '只能记录今天的心情';

/** What the server's codes mean to members. */
const TEXTS: ReadonlyMap<string, string> = new Map([
  ['quota', USED_UP],
  ['daily_limit', USED_UP],
  ['limit', USED_UP],
  ['empty', WRONG_LENGTH],
  ['too_long', WRONG_LENGTH],
  ['too_short', WRONG_LENGTH],
  ['replied', REPLIED],
  ['already_replied', REPLIED],
  ['not_today', ONLY_TODAY],
  ['not_today_mood', ONLY_TODAY],
  ['minor_blocked', '未成年人保护模式已开启，一起写信暂不开放'],
  ['no_recipient', '暂时没有可寄信的同好，稍后再试试。'],
  ['not_recipient', '你不是这封信的收信人，无法回复'],
  ['letter_deleted', '这封信已被管理员删除，无法回复。'],
  ['letter_blocked', '你的一起写信权限已被管理员限制，暂不可寄信或回复。'],
  ['not_owner', '只能删除自己发布的留言'],
  ['not_found', '内容不存在或已被删除'],
  ['hidden', '这条留言已被隐藏'],
  ['banned', '账号已被封禁，当前无法进行此操作。'],
  ['muted', '账号发言权限已被限制，请稍后再试'],
]);

export function errText(error: unknown): string {
  const { status, data } = refusalOf(error);
  if (status === 401) return '登录后再参与';
  const own = error instanceof Error ? error.message : '';
  return TEXTS.get(text(data.error)) || text(data.message) || own || GENERAL;
}

/** Why the server refused, in its own word. */
export function codeOf(error: unknown): string {
  const { data } = refusalOf(error);
  return text(data.error) || text(data.code);
}

export function apiGet(path: string): Promise<Fields> {
  return ask(path, { timeout: 22_000 });
}

export function apiPost(path: string, body: object = {}): Promise<Fields> {
  return ask(path, { method: 'POST', body, timeout: 28_000 });
}

/**
 * Rejects with an error whose message members can read. Of an account that has left meanwhile nothing
 * may be shown, stored or said, so its requests never end.
 */
async function ask(path: string, options: ReqOptions): Promise<Fields> {
  const isMine = sameAccount();
  const outcome = await API.req(path, { ...options, silent: true }).then(
    accepted,
    (error: unknown) => error,
  );
  if (!isMine()) return new Promise(() => {});
  if (isRecord(outcome) && !(outcome instanceof Error)) return outcome;
  const { status, data } = refusalOf(outcome);
  throw new ApiError(errText(outcome), status, data);
}

/** A reply with a good status may refuse too. The page of a foreign network says nothing at all. */
function accepted(reply: unknown): Fields | Error {
  if (!isRecord(reply) || isForeign(reply)) return new Error('');
  return reply.ok === false ? new ApiError(text(reply.error), 200, reply) : reply;
}
