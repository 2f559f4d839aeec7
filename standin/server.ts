import { serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';

/** A small community server in memory, for development and tests. */
export interface Standin {
  /** Origin without a slash at the end. */
  readonly address: string;
  /** Members whose passwords may be shown, to sign in by hand. */
  readonly testMembers: readonly { name: string; code: string; pass: string }[];
  close(): Promise<void>;
}

export interface StandinOptions {
  /** 0 chooses a free one. */
  port?: number;
  /** Folder with the built app, served beside the API. */
  site?: string;
}

export async function startStandin({ port = 0, site }: StandinOptions = {}): Promise<Standin> {
  const app = new Hono();
  if (site) app.use('*', serveStatic({ root: site }));
  return new Promise((resolve, reject) => {
    const server = serve({ fetch: app.fetch, port, hostname: '127.0.0.1' }, (info) =>
      resolve({
        address: `http://127.0.0.1:${info.port}`,
        testMembers: [],
        close: () => new Promise((done) => server.close(() => done())),
      }),
    );
    server.on('error', reject);
  });
}
