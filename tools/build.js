/** `npm run build`: a static site in dist/ that any file server can serve from its root. */
import { installPackages, root } from './setup.js';

installPackages();

/**
 * @param {{ server?: string, folder?: string, quiet?: boolean }} [settings] `server`: origin of the
 *   community server
 */
export async function buildSite({ server, folder = 'dist', quiet = false } = {}) {
  if (server !== undefined) process.env.VITE_SERVER = server;
  const { build } = await import('vite');
  await build({ root, build: { outDir: folder }, logLevel: quiet ? 'warn' : 'info' });
}

if (process.argv[1] === import.meta.filename) await buildSite();
