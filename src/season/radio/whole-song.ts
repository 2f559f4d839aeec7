/**
 * Some servers know no ranges, such as a phone's own for the files of its apps. A song of theirs plays from
 * its beginning only; whole in memory it can be moved.
 */

/** Of each player that holds such a song, or waits for it: ends the fetch, then gives the memory back. */
const lives = new WeakMap<HTMLAudioElement, AbortController>();

export function canMove(player: HTMLAudioElement, place: number): boolean {
  const { seekable, duration } = player;
  const end = seekable.length ? seekable.end(seekable.length - 1) : 0;
  return lives.has(player) || (place <= end && Number.isFinite(duration));
}

/** The player is silent until then. If the song does not come, it says so as for any other. */
export async function fetchWhole(player: HTMLAudioElement, address: string): Promise<void> {
  const life = new AbortController();
  const { signal: over } = life;
  lives.set(player, life);
  // Its own fetch would take half of a slow line.
  emptySource(player);
  try {
    const reply = await fetch(address, { signal: over });
    if (!reply.ok) throw new Error(`radio: ${reply.status} for ${address}`);
    const song = await reply.blob();
    if (over.aborted) return;
    const held = URL.createObjectURL(song);
    over.addEventListener('abort', () => URL.revokeObjectURL(held));
    player.src = held;
  } catch {
    if (!over.aborted) player.dispatchEvent(new Event('error'));
  }
}

export function forgetWhole(player: HTMLAudioElement): void {
  lives.get(player)?.abort();
  lives.delete(player);
}

/** Without a source the phone gives its memory back. */
export function emptySource(player: HTMLAudioElement): void {
  player.pause();
  player.removeAttribute('src');
  player.load();
}
