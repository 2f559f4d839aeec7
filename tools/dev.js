/** `npm run dev`: the page reloads while you write; the stand-in server runs beside it. */
import { join } from 'node:path';
import { installPackages, root } from './setup.js';

installPackages();
const { createServer, runnerImport } = await import('vite');

/** @type {{ module: typeof import('../standin/server') }} */
const { module: standin } = await runnerImport(join(root, 'standin/server.ts'));
const server = await standin.startStandin({ port: 0 });
process.env.VITE_SERVER = server.address;

const vite = await createServer({ root });
await vite.listen();
vite.printUrls();
