/** `npm run build`: a static site in dist/ that any file server can serve from its root. */
import { installPackages, root, testSite } from './setup.js';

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

/** The site that tests and the benchmark use: as it is released, but for the server. */
export const buildTestSite = () => buildSite({ server: '', folder: testSite, quiet: true });

if (process.argv[1] === import.meta.filename) {
  await buildSite();
  const { loadEnv } = await import('vite');
  if (!loadEnv('production', root).VITE_SERVER) {
    process.stderr.write(
      '\nNot for release: without VITE_SERVER the app shows made-up members and reaches nobody.\n',
    );
  }
}
