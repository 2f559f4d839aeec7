import { listOf, parseJson } from '../../core/base/read';
import { readKey, writeStored } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { toast } from '../../shell/frame/toast';

/** The finished games of one kind that this phone keeps, the newest first. */
export function gameHistory<Game>({
  key,
  kept,
  read,
}: {
  key(): StoredKey;
  kept: number;
  read(stored: unknown): Game | null;
}) {
  // Every repaint asks for them, so they are read only when they have changed.
  let known: { stored: string; games: readonly Game[] } = { stored: '', games: [] };
  const all = (): readonly Game[] => {
    const stored = readKey(key()) ?? '';
    if (stored !== known.stored) {
      known = { stored, games: listOf(parseJson(stored), read).slice(0, kept) };
    }
    return known.games;
  };
  return {
    all,
    keep: (game: Game): void => void writeStored(key(), [game, ...all()].slice(0, kept)),
  };
}

/** A game of the past has to wait for the end of the running one, which would be lost. */
export function mustWait(isPlaying: boolean): boolean {
  if (isPlaying) toast('您当前正在对局当中，请对局后再回看棋谱');
  return isPlaying;
}
