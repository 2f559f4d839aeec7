import { G } from './app';

/**
 * Some browsers never ask again for a script that they could not get once. So the files of a room are
 * fetched before they are imported: then a bad moment of the line costs one tap, not the whole run. The
 * build writes this call before each import of a script of its own.
 */
async function bring(files: readonly string[], from: string): Promise<void> {
  const replies = await Promise.all(files.map((file) => fetch(new URL(file, from).href)));
  const missing = replies.find(({ ok }) => !ok);
  if (missing) throw new Error(`bring: ${missing.status} for ${missing.url}`);
  // The browser keeps only what has come to its end.
  await Promise.all(replies.map((reply) => reply.arrayBuffer()));
}

declare module './app' {
  interface App {
    bring?: typeof bring;
  }
}
G.bring = bring;
