import { API } from '../../core/api';
import { type Fields, isRecord, record, text } from '../../core/base/read';
import { adminHeaders } from '../../core/server/endpoints';
import { isForeign } from '../../core/server/http';
import { Refusal, type ReqOptions, refusalOf } from '../../core/server/request';
import { ui } from '../../shell/state/ui';

/** Fetches something with the operator's password: the answer, or the error that came instead. */
export async function fetchAdmin(path: string, options: ReqOptions): Promise<Fields | Error> {
  const headers = adminHeaders(ui.adminPass ?? '');
  try {
    const reply = await API.req(path, { ...options, headers, silent: true });
    // Whoever stands between may answer too, such as the sign-in page of a network. It proves no password.
    return isRecord(reply) ? answerOf(reply) : new Error('');
  } catch (error) {
    return error instanceof Error ? error : new Error('');
  }
}

export async function sendAdmin(path: string, body: object, timeout = 0): Promise<Fields> {
  const headers = adminHeaders(ui.adminPass ?? '');
  return answerOf(await API.req(path, { method: 'POST', body, headers, timeout }));
}

export async function adminAction(body: object): Promise<Fields> {
  if (!API.isRemote()) throw new Refusal('本地演示环境没有接入服务器');
  return answerOf(await API.adminAction(ui.adminPass ?? '', body));
}

function answerOf(reply: unknown): Fields {
  if (isForeign(reply)) throw new Error('');
  const answer = record(reply);
  const refusal = text(answer.error);
  if (refusal) throw new Refusal(refusal);
  return answer;
}

export function isShutOut(error: unknown): boolean {
  return [401, 403].includes(refusalOf(error).status);
}
