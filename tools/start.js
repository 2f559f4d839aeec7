/** `npm start`: the app together with its stand-in community server. */
import { join } from 'node:path';
import { buildSite } from './build.js';
import { giveUp, root } from './setup.js';

const port = Number(process.env.PORT) || 8899;
const address = `http://127.0.0.1:${port}`;
/** A folder of its own: the tests and other ports build theirs while this one is being served. */
const folder = `.cache/site-${port}`;

await buildSite({ server: address, folder, quiet: true });

const { runnerImport } = await import('vite');
/** @type {{ module: typeof import('../standin/server') }} */
const { module: standin } = await runnerImport(join(root, 'standin/server.ts'));

try {
  const server = await standin.startStandin({ port, site: join(root, folder) });
  const members = server.testMembers.map((one) => `  ${one.name}  ${one.code}  ${one.pass}`);
  process.stdout.write(
    [
      `岚汐                ${address}`,
      `without a server   ${address}/?local=1`,
      `stand-in controls  ${address}/standin`,
      'Two members (name, number, password) for two browser windows:',
      ...members,
      '',
    ].join('\n'),
  );
} catch (error) {
  const taken = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE';
  if (!taken) throw error;
  giveUp(
    `Port ${port} is taken: close what runs there, or choose another with PORT=8900 npm start.`,
  );
}
