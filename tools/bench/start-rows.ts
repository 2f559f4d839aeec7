import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Desk } from './desk';
import { type Inside, metric } from './phone';
import type { Row } from './rows';

export function startRows(desk: Desk): Row[] {
  const { app } = desk;
  let markup = '';

  return [
    {
      job: 'first post on the screen of a new phone',
      unit: '×',
      // The bare page has the markup of the whole feed at once. Here a script comes first, then the posts from
      // the server, of which those further down follow a frame later.
      most: 1.5,
      async measure(rate) {
        const fresh = await desk.open('app', {}, rate);
        const ours = await fresh.run(({ firstPost }) => firstPost);
        markup ||= await fresh.run(wholeFeed);
        await fresh.close();
        const least = await desk.open('bare', { markup }, rate);
        const theirs = await least.run(({ firstPost }) => firstPost);
        await least.close();
        return ours / theirs;
      },
    },
    {
      job: 'script and style before the first screen, packed',
      unit: 'kB',
      most: 150,
      rounds: 1,
      async measure() {
        const files = ['first.js', 'index.js', 'index.css'].map((name) =>
          readFileSync(join(desk.site, 'app', name)),
        );
        return files.reduce((sum, file) => sum + gzipSync(file).length, 0) / 1000;
      },
    },
    ...(['Nodes', 'JSHeapUsedSize'] as const).map(
      (wanted): Row => ({
        job: `${wanted === 'Nodes' ? 'nodes' : 'memory'} after 50 changes of the view`,
        unit: '×',
        most: 1.2,
        rounds: 1,
        async measure() {
          const held = async (): Promise<number> => {
            await app.devtools.send('HeapProfiler.collectGarbage');
            return metric(app.devtools, wanted);
          };
          const walk = (times: number) =>
            app.run(async ({ G }, count) => {
              for (let i = 0; i < count; i++) {
                G.app.switchTab(i % 2 ? 'community' : 'messages');
                await new Promise(requestAnimationFrame);
              }
              await new Promise((done) => setTimeout(done, 1000));
            }, times);
          await walk(4);
          const before = await held();
          await walk(50);
          return (await held()) / before;
        },
      }),
    ),
  ];
}

/** Runs in the page: its markup once the posts below the first ones stand, too. */
async function wholeFeed({ stage }: Inside): Promise<string> {
  await new Promise((done) => setTimeout(done, 1000));
  return stage.innerHTML;
}
