import { API } from '../../core/api';
import { type Fields, isRecord, text } from '../../core/base/read';
import { isForeign } from '../../core/server/http';
import { ApiError, Refusal, type ReqOptions } from '../../core/server/request';

/** The journey needs a community: the demonstration answers as a server that does not have it yet. */
function request(path: string, options: ReqOptions): Promise<unknown> {
  return API.isRemote()
    ? API.req(path, { ...options, silent: true })
    : Promise.reject(new ApiError('活动正在准备中', 404, null));
}

/** The journey shows by itself what it waits for, so the busy bar stays away. */
export async function apiGet(path: string, otherwise: string): Promise<Fields> {
  return accepted(await request(path, { timeout: 6500 }), otherwise);
}

export async function apiPost(path: string, otherwise: string, body: object = {}): Promise<Fields> {
  return accepted(await request(path, { method: 'POST', body, timeout: 15_000 }), otherwise);
}

/** Some refusals come as a good reply, and the page of a foreign network in place of one. */
function accepted(reply: unknown, otherwise: string): Fields {
  if (!isRecord(reply) || isForeign(reply)) throw new Error(otherwise);
  if (reply.ok === false) throw new Refusal(text(reply.error) || otherwise);
  return reply;
}
