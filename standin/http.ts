import type { HttpBindings } from '@hono/node-server';
import type { Context, Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { type Fields, record } from '../src/core/base/read';
import type { Member } from './records';

/**
 * `member` is missing while nobody is signed in: guests may read the community. The connection is
 * missing for neighbours, who live inside the server.
 */
export type Env = {
  Bindings: Partial<HttpBindings>;
  Variables: { member?: Member; isReplaced?: boolean };
};
export type App = Hono<Env>;

/** Ends a request with a text for the member, and fields that the app asks for. */
export function refuse(status: ContentfulStatusCode, error: string, fields: Fields = {}): never {
  throw new HTTPException(status, {
    res: Response.json({ ...fields, error }, { status }),
  });
}

export function signedIn(c: Context<Env>): Member {
  if (c.get('isReplaced')) refuse(401, '您的账号已在其他设备登录', { code: 'SESSION_REPLACED' });
  return c.get('member') ?? refuse(401, '登录状态已失效，请重新登录');
}

/** The fields of a JSON body; a missing or broken one has none. */
export async function input(c: Context<Env>): Promise<Fields> {
  return record(await c.req.json().catch(() => null));
}

export const DONE = { ok: true };
