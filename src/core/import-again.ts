/**
 * Browsers remember for good that a script did not come, and refuse it without asking again. Each
 * further try needs an address of its own, made from the one that their message names.
 */
export function importAgain<T>(load: () => Promise<T>): () => Promise<T> {
  let lost = '';
  let tries = 0;
  return async () => {
    try {
      if (!lost) return await load();
      tries++;
      return (await import(/* @vite-ignore */ `${lost}&again=${tries}`)) as T;
    } catch (error) {
      lost ||= /https?:\S+\?\S+/.exec(String(error))?.[0] ?? '';
      throw error;
    }
  };
}
