import type { Plugin, Rollup, UserConfig } from 'vite';
import { BUILD } from './src/core/base/settings.ts';

/**
 * Every script and sheet is asked for with the build's version, so that a phone never mixes an old file
 * with a new one. Scripts that load one another need it too: the same file under two addresses would run
 * twice.
 */
function versionedAddresses(): Plugin {
  return {
    name: 'quenlo:versioned-addresses',
    apply: 'build',
    enforce: 'post',
    // After the build itself has written which sheets belong to which script.
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const chunks = Object.values(bundle).filter((part) => part.type === 'chunk');
        for (const chunk of chunks) {
          chunk.code = importedWhenFetched(chunk, bundle).replaceAll(
            /(["'`])((?:\.{0,2}\/)?(?:[\w-]+\/)*)([\w-]+\.(?:js|css))\1/g,
            (whole, quote: string, folder: string, name: string) =>
              `app/${name}` in bundle ? `${quote}${folder}${name}?v=${BUILD}${quote}` : whole,
          );
          // Those that need no other are told from the next release's by this alone: see `core/base/bring.ts`.
          chunk.code += `\n//${chunk.fileName}?v=${BUILD}\n`;
        }
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler: (page) => page.replace(/(src|href)="([^"]+\.(?:js|css))"/g, `$1="$2?v=${BUILD}"`),
    },
  };
}

/** Rooms are fetched before they are imported: see `core/base/bring.ts`. */
function importedWhenFetched(chunk: Rollup.OutputChunk, bundle: Rollup.OutputBundle): string {
  const known = needs(chunk.fileName, bundle);
  return chunk.code.replaceAll(/\bimport\((["'`])\.\/([\w-]+\.js)\1\)/g, (call, _quote, name) => {
    const files = [...needs(`app/${name}`, bundle)]
      .filter((file) => !known.has(file))
      .map((file) => file.replace('app/', './'));
    return `globalThis.G.bring(${JSON.stringify(files)},import.meta.url).then(()=>${call})`;
  });
}

/** The script and all that it cannot run without. */
function needs(name: string, bundle: Rollup.OutputBundle, found = new Set<string>()): Set<string> {
  const chunk = bundle[name];
  if (chunk?.type !== 'chunk' || found.has(name)) return found;
  found.add(name);
  for (const one of chunk.imports) needs(one, bundle, found);
  return found;
}

/** The room's own folder: "hut" for src/hut/room.ts. */
function roomName(file: string | null): string {
  return file?.split('/').at(-2) ?? 'room';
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

/** The page fetches the app's first lines beside the large script, and runs them as soon as they are there. */
function firstLines(): Plugin {
  const attrs = { type: 'module', async: true, crossorigin: true, src: './app/first.js' };
  return {
    name: 'quenlo:first-lines',
    apply: 'build',
    transformIndexHtml: () => [{ tag: 'script', attrs, injectTo: 'head' }],
  };
}

export default {
  base: './',
  publicDir: 'src/assets/site',
  cacheDir: '.cache/vite',
  plugins: [earlyConnection(), firstLines(), versionedAddresses()],
  build: {
    // Version 88 knows what the source uses of it (`house-rules.test.ts`), and long forms of `?.` weigh 3 kB.
    target: 'chrome91',
    cssTarget: 'chrome88',
    assetsInlineLimit: 2048,
    modulePreload: false,
    reportCompressedSize: false,
    rolldownOptions: {
      input: ['index.html', 'src/first.ts'],
      // A busy machine would fill the output of `npm start` with them.
      checks: { bundlerTimings: false },
      output: {
        entryFileNames: 'app/[name].js',
        chunkFileNames: ({ name, facadeModuleId }) =>
          `app/${name === 'room' ? roomName(facadeModuleId) : '[name]'}.js`,
        assetFileNames: 'app/[name][extname]',
      },
    },
  },
  worker: { rolldownOptions: { output: { entryFileNames: 'app/[name].js' } } },
  server: { host: '127.0.0.1' },
} satisfies UserConfig;
