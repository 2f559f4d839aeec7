import { serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { HTTPException } from 'hono/http-exception';
import { accountRoutes } from './accounts';
import { chatRoutes } from './chats';
import { commentRoutes } from './comments';
import type { App, Env } from './http';
import { refuse } from './http';
import { mailRoutes } from './mails';
import { postRoutes } from './posts';
import { seedWorld } from './seed/index';
import { createStreams, type Event } from './streams';
import { emptyWorld, memberByName, openSession, type World } from './world';

/** A small community server in memory, for development and tests. */
export interface Standin {
  /** Origin without a slash at the end. */
  readonly address: string;
  /** Members whose passwords may be shown, to sign in by hand. */
  readonly testMembers: readonly { name: string; code: string; pass: string }[];
  /** What the server remembers: tests may read and change it. */
  readonly world: World;
  /** A token of the member with this name, as a sign-in gives it. */
  signIn(name: string): string;
  /** Pushes an event to the phones of the members with these names. */
  push(names: string | readonly string[], event: Event): void;
  close(): Promise<void>;
}

export interface StandinOptions {
  /** 0 chooses a free one. */
  port?: number;
  /** Folder with the built app, served beside the API. */
  site?: string;
  /** Browsers then refuse markup from anywhere but the app's one door for it. */
  strict?: boolean;
  now?: () => number;
}

export async function startStandin(options: StandinOptions = {}): Promise<Standin> {
  const world = emptyWorld(createStreams(), options.now);
  const testMembers = seedWorld(world);
  const app = routes(world, options);

  const uidOf = (name: string) => {
    const member = memberByName(world, name);
    if (!member) throw new Error(`standin: nobody is called ${name}`);
    return member.uid;
  };

  return new Promise((resolve, reject) => {
    const server = serve(
      { fetch: app.fetch, port: options.port ?? 0, hostname: '127.0.0.1' },
      (info) =>
        resolve({
          address: `http://127.0.0.1:${info.port}`,
          testMembers,
          world,
          signIn: (name) => openSession(world, uidOf(name)),
          push: (names, event) => world.streams.push([names].flat().map(uidOf), event),
          close: () =>
            new Promise((done) => {
              server.close(() => done());
              if ('closeAllConnections' in server) server.closeAllConnections();
            }),
        }),
    );
    server.on('error', reject);
  });
}

function routes(world: World, { site, strict }: StandinOptions): App {
  const app: App = new Hono<Env>();
  app.onError((error, c) => {
    if (error instanceof HTTPException) return error.getResponse();
    console.error(error);
    return c.json({ error: 'internal error' }, 500);
  });

  app.use('*', async (c, next) => {
    await next();
    if (!c.res.headers.has('Cache-Control')) c.header('Cache-Control', 'no-store');
  });
  app.use('/api/*', cors({ origin: '*', maxAge: 600, allowHeaders: HEADERS }));
  app.use('/api/*', async (c, next) => {
    const token = (c.req.header('Authorization') ?? '').replace(/^Bearer\s*/, '');
    const session = world.sessions.get(token);
    if (session?.replaced) {
      refuse(401, '您的账号已在其他设备登录', { code: 'SESSION_REPLACED' });
    }
    if (token && !session) refuse(401, '登录状态已失效，请重新登录');
    const member = session && world.members.get(session.uid);
    if (member) c.set('member', member);
    await next();
  });

  app.get('/api/events', (c) => {
    const token = c.req.query('token') ?? '';
    return world.streams.open(world.sessions.get(token)?.uid ?? '', token);
  });
  accountRoutes(app, world);
  postRoutes(app, world);
  commentRoutes(app, world);
  chatRoutes(app, world);
  mailRoutes(app, world);
  app.all('/api/*', () => refuse(404, '接口不存在'));

  if (site) {
    app.use('*', async (c, next) => {
      await next();
      if (strict) c.header('Content-Security-Policy', STRICT);
    });
    app.use('*', serveStatic({ root: site }));
  }
  return app;
}

const STRICT = "require-trusted-types-for 'script'; trusted-types quenlo";

const HEADERS = [
  'Content-Type',
  'Authorization',
  'X-App-Version',
  'X-Device-Id',
  'X-Device-Name',
  'x-admin-user',
  'x-admin-pass',
];
