import { once } from 'node:events';
import { createServer as createHttpServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { test as base, type JSHandle } from '@playwright/test';
import { createServer } from 'vite';

interface Fixtures {
  /**
   * Loads a single module of the app into an empty page, for what needs a browser but no screen:
   *
   *   const hooks = await load<typeof import('../src/core/markup/picture-hooks')>('core/markup/picture-hooks');
   *   await page.evaluate((module) => module.bindPictureHooks(), hooks);
   */
  load: <Module>(name: string) => Promise<JSHandle<Module>>;
}

export const test = base.extend<Fixtures, { moduleServer: string }>({
  moduleServer: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads the names in this pattern
    async ({}, use) => {
      const modules = await createServer({
        appType: 'custom',
        logLevel: 'error',
        server: { middlewareMode: true, hmr: false, ws: false, watch: null },
      });
      // Its own server looks for a free port first, which another worker may take meanwhile.
      const server = createHttpServer(modules.middlewares).listen(0, 'localhost');
      await once(server, 'listening');
      await use(`http://localhost:${(server.address() as AddressInfo).port}/`);
      server.close();
      await modules.close();
    },
    { scope: 'worker' },
  ],

  load: async ({ page, moduleServer }, use) => {
    await page.route(`${moduleServer}empty`, (route) =>
      route.fulfill({ contentType: 'text/html; charset=utf-8', body: '<!doctype html>' }),
    );
    await page.goto(`${moduleServer}empty`);
    // As text, because the runner would rewrite the imports.
    await page.evaluate(`import('/src/core/base/older-phones.ts')`);
    await use((name) => page.evaluateHandle(`import('/src/${name}.ts')`));
  },
});
