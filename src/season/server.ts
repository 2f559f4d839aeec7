import { API } from '../core/api';

/** The member waits for none of these, so the busy bar stays away. Without a server they fail at once. */
export function apiGet(path: string, timeout = 6000): Promise<unknown> {
  return API.isRemote() ? API.req(path, { timeout, silent: true }) : noServer();
}

export function apiPost(path: string, body: object): Promise<unknown> {
  const options = { method: 'POST', body, timeout: 12_000, silent: true };
  return API.isRemote() ? API.req(path, options) : noServer();
}

function noServer(): Promise<never> {
  return Promise.reject(new Error('LOCAL'));
}
