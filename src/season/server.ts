import { API } from '../core/api';
import { sameAccount } from '../core/server/connection';

type Options = NonNullable<Parameters<typeof API.req>[1]>;

/** The member waits for none of these, so the busy bar stays away. Without a server they fail at once. */
export function apiGet(path: string, timeout = 6000): Promise<unknown> {
  return ask(path, { timeout });
}

export function apiPost(path: string, body: object): Promise<unknown> {
  return ask(path, { method: 'POST', body, timeout: 12_000 });
}

async function ask(path: string, options: Options): Promise<unknown> {
  if (!API.isRemote()) throw new Error('LOCAL');
  const isMine = sameAccount();
  const reply = await API.req(path, { ...options, silent: true });
  // What was said to one account is nothing to the next.
  if (!isMine()) throw new Error('ACCOUNT');
  return reply;
}
