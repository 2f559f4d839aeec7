import type { Duplex } from 'node:stream';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { MiddlewareHandler } from 'hono';
import { wait } from '../src/core/server/http';
import { hostile, type Malice } from './hostile';
import type { Env } from './http';

/** Which requests a fault meets. */
export interface Where {
  /** Beginning of the path; every request to the server when not given. */
  path?: string;
  method?: string;
  /** So many requests, then the fault is over; all of them when not given. */
  times?: number;
}

type Harm =
  | { kind: 'slow'; ms: number }
  | { kind: 'fail'; status: number; error: string }
  | { kind: 'cut' | 'silent' | 'lose' | 'keep' | 'whole' }
  | { kind: 'hold'; until: Promise<void> }
  | { kind: 'hostile'; malice: Malice; seed: number };

const NAMES: Readonly<Record<Harm['kind'], string>> = {
  slow: '变慢',
  fail: '出错',
  cut: '断开',
  silent: '没有应答',
  lose: '回执丢失',
  keep: '办了不答',
  whole: '只给整个文件',
  hold: '停住',
  hostile: '使坏',
};

interface Fault {
  path: string;
  method: string;
  left: number;
  harm: Harm;
}

/** What goes wrong between a phone and its server. Each call gives the way to end that fault. */
export interface Faults {
  slow(ms: number, where?: Where): () => void;
  /** An error reply; without a text of its own as a gateway sends it. */
  fail(status: number, where?: Where & { error?: string }): () => void;
  /** The connection breaks before the server has read the request. */
  cut(where?: Where): () => void;
  /** The server does what was asked, then the connection breaks: only the reply is lost. */
  loseReply(where?: Where): () => void;
  /** The server does what was asked, and the phone waits in vain for the reply. */
  keepReply(where?: Where): () => void;
  /** No answer ever comes. */
  silence(where?: Where): () => void;
  /** Files come only as a whole and without their length, as the Android app may serve its own. */
  sendWhole(where?: Where): () => void;
  /** Requests wait until the returned function is called. */
  hold(where?: Where): () => void;
  /** Good replies and pushed events carry an attack, or are not what they should be. */
  hostile(malice: Malice, where?: Where & { seed?: number }): () => void;
  clear(): void;
  /** What is wrong at the moment, for people. */
  list(): string[];
}

export function createFaults(): Faults & {
  middleware: MiddlewareHandler<Env>;
  filter(event: unknown): unknown;
} {
  let faults: Fault[] = [];

  const add = (harm: Harm, { path = '/api/', method = '', times = Infinity }: Where = {}) => {
    const fault = { path, method, left: times, harm };
    faults.push(fault);
    return () => {
      faults = faults.filter((one) => one !== fault);
    };
  };

  /** The faults that this request meets, each counted. */
  const met = (path: string, method: string) => {
    const here = faults.filter(
      (one) => one.left > 0 && path.startsWith(one.path) && (!one.method || one.method === method),
    );
    for (const one of here) one.left--;
    return here.map((one) => one.harm);
  };

  return {
    slow: (ms, where) => add({ kind: 'slow', ms }, where),
    fail: (status, where) => add({ kind: 'fail', status, error: where?.error ?? '' }, where),
    cut: (where) => add({ kind: 'cut' }, where),
    loseReply: (where) => add({ kind: 'lose' }, where),
    keepReply: (where) => add({ kind: 'keep' }, where),
    silence: (where) => add({ kind: 'silent' }, where),
    sendWhole: (where) => add({ kind: 'whole' }, where),
    hold(where) {
      let open = () => {};
      const until = new Promise<void>((resolve) => {
        open = resolve;
      });
      const end = add({ kind: 'hold', until }, where);
      return () => {
        end();
        open();
      };
    },
    hostile: (malice, where) => add({ kind: 'hostile', malice, seed: where?.seed ?? 1 }, where),
    clear() {
      faults = [];
    },
    list: () =>
      faults
        .filter((one) => one.left > 0)
        .map(({ path, harm, left }) => {
          const detail =
            'ms' in harm ? `${harm.ms} ms ` : 'status' in harm ? `${harm.status} ` : '';
          const often = Number.isFinite(left) ? `，还有 ${left} 次` : '';
          return `${NAMES[harm.kind]} ${detail}${path}${often}`;
        }),

    async middleware(c, next) {
      const connection = c.env.incoming?.socket;
      if (!connection) return next();
      const harms = met(c.req.path, c.req.method);
      for (const harm of harms) {
        if (harm.kind === 'slow') await wait(harm.ms);
        if (harm.kind === 'hold') await harm.until;
        if (harm.kind === 'silent') return silence(connection);
        if (harm.kind === 'cut') return cut(connection);
        if (harm.kind === 'fail') return failure(harm.status, harm.error);
        if (harm.kind === 'whole') c.req.raw = withoutRange(c.req.raw);
      }
      await next();
      if (harms.some((harm) => harm.kind === 'whole')) {
        for (const name of ['Accept-Ranges', 'Content-Length']) c.res.headers.delete(name);
      }
      if (harms.some((harm) => harm.kind === 'lose')) return cut(connection);
      if (harms.some((harm) => harm.kind === 'keep')) return silence(connection);
      for (const harm of harms) {
        if (harm.kind === 'hostile' && c.res.ok && isJson(c.res)) {
          const reply = hostile(await c.res.json(), harm.malice, harm.seed);
          c.res = new Response(JSON.stringify(reply), c.res);
        }
      }
      return undefined;
    },

    filter(event) {
      const harms = faults.filter((one) => '/api/events'.startsWith(one.path) && one.left > 0);
      return harms.reduce(
        (sent: unknown, { harm }) =>
          harm.kind === 'hostile' ? hostile(sent, harm.malice, harm.seed) : sent,
        event,
      );
    },
  };
}

function withoutRange(request: Request): Request {
  const headers = new Headers(request.headers);
  headers.delete('Range');
  return new Request(request.url, { method: request.method, headers });
}

function isJson(reply: Response): boolean {
  return reply.headers.get('Content-Type')?.includes('json') ?? false;
}

function failure(status: number, error: string): Response {
  const headers = { 'Access-Control-Allow-Origin': '*' };
  return error
    ? Response.json({ error }, { status, headers })
    : new Response(`<html><h1>${status}</h1></html>`, {
        status,
        headers: { ...headers, 'Content-Type': 'text/html' },
      });
}

function cut(connection: Duplex): Response {
  connection.destroy();
  return RESPONSE_ALREADY_SENT;
}

async function silence(connection: Duplex): Promise<Response> {
  await new Promise((gone) => connection.once('close', gone));
  return RESPONSE_ALREADY_SENT;
}
