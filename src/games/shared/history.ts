import { listOf, parseJson } from '../../core/read';
import { readKey, writeStored } from '../../core/storage';
import type { StoredKey } from '../../core/stored-keys';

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
