import { join } from 'node:path';
import { build } from 'vite';
import { root } from './setup.js';

/**
 * A module and all that it needs as one script, which leaves its exports under this name. Whatever has to
 * be as fast as on a phone runs so: where modules run one by one, each use of an import looks it up anew.
 * @param {string} file
 * @param {string} name
 */
export async function bundle(file, name) {
  const built = await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: {
      write: false,
      target: 'chrome88',
      lib: { entry: join(root, file), name, formats: ['iife'] },
    },
  });
  const [output] = [built].flat();
  if (!output || !('output' in output)) throw new Error(`${file}: nothing was built`);
  return output.output[0].code;
}
