import type { Plugin, UserConfig } from 'vite';
import { BUILD } from './src/core/settings.ts';

/**
 * Every script and sheet is asked for with the build's version, so that a phone never mixes an old
 * file with a new one. Scripts that load one another need it too: the same file under two addresses
 * would run twice.
 */
function versionedAddresses(): Plugin {
  return {
    name: 'quenlo:versioned-addresses',
    apply: 'build',
    enforce: 'post',
    generateBundle(_, bundle) {
      const scripts = Object.keys(bundle)
        .filter((file) => file.endsWith('.js'))
        .map((file) => file.split('/').at(-1) ?? file);
      for (const part of Object.values(bundle)) {
        if (part.type === 'chunk') {
          for (const name of scripts) {
            part.code = part.code.replaceAll(
              new RegExp(
                `(["'\`])((?:\\./|/)?(?:[\\w-]+/)*${name.replaceAll('.', '\\.')})\\1`,
                'g',
              ),
              (_all, quote: string, address: string) => `${quote}${address}?v=${BUILD}${quote}`,
            );
          }
        }
      }
    },
    transformIndexHtml: {
      order: 'post',
      handler: (page) => page.replace(/(src|href)="([^"]+\.(?:js|css))"/g, `$1="$2?v=${BUILD}"`),
    },
  };
}

/** Phones open the connection to the server while the scripts still load. */
function earlyConnection(): Plugin {
  return {
    name: 'quenlo:early-connection',
    transformIndexHtml: () => {
      const server = process.env.VITE_SERVER;
      // Requests without cookies go over a connection of their own.
      const attrs = { rel: 'preconnect', href: server, crossorigin: true };
      return server ? [{ tag: 'link', attrs }] : [];
    },
  };
}

export default {
  base: './',
  publicDir: 'src/assets/site',
  cacheDir: '.cache/vite',
  plugins: [earlyConnection(), versionedAddresses()],
  build: {
    target: 'chrome88',
    cssTarget: 'chrome88',
    assetsInlineLimit: 2048,
    modulePreload: false,
    reportCompressedSize: false,
    rolldownOptions: {
      // A busy machine would fill the output of `npm start` with them.
      checks: { bundlerTimings: false },
      output: {
        entryFileNames: 'app/[name].js',
        chunkFileNames: 'app/[name].js',
        assetFileNames: 'app/[name][extname]',
      },
    },
  },
  worker: { rolldownOptions: { output: { entryFileNames: 'app/[name].js' } } },
  server: { host: '127.0.0.1' },
} satisfies UserConfig;
