import { API } from '../../core/api';
import { type Fields, isRecord, text } from '../../core/read';

/** The journey shows by itself what it waits for, so the busy bar stays away. */
export async function apiGet(path: string, otherwise: string): Promise<Fields> {
  return accepted(await API.req(path, { timeout: 6500, silent: true }), otherwise);
}

export async function apiPost(path: string, otherwise: string, body: object = {}): Promise<Fields> {
  const options = { method: 'POST', body, timeout: 15_000, silent: true };
  return accepted(await API.req(path, options), otherwise);
}

/** Some refusals come as a good reply, and the page of a foreign network in place of one. */
function accepted(reply: unknown, otherwise: string): Fields {
  if (isRecord(reply) && reply.ok !== false && !('raw' in reply)) return reply;
  throw new Error((isRecord(reply) && text(reply.error)) || otherwise);
}
