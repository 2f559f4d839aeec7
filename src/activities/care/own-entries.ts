import { type Fields, isRecord, listOf, text } from '../../core/base/read';
import { readStored, removeKey, writeStored } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { Store } from '../../core/document/store';

interface OwnEntriesOptions<T> {
  key: StoredKey;
  /** So many stay for each account. */
  most: number;
  newest: 'first' | 'last';
  read(entry: Fields): T | null;
}

export interface OwnEntries<T> {
  read(): T[];
  save(entries: readonly T[]): void;
}

/**
 * A stored list that several accounts of a phone share, each seeing only what it wrote. Entries from
 * before accounts were noted belong to whoever signs in first.
 */
export function ownEntries<T extends object>(options: OwnEntriesOptions<T>): OwnEntries<T> {
  const { key, most, newest } = options;
  const owner = (): string => Store.get().me.uid ?? '';
  const stored = (): Fields[] =>
    listOf(readStored(key), (entry) =>
      // Older versions of the app stored the ids alone.
      isRecord(entry) ? entry : text(entry) ? { id: text(entry) } : null,
    );
  const isOwn = ({ uid }: Fields): boolean => !text(uid) || text(uid) === owner();
  return {
    read: () => listOf(stored().filter(isOwn), (entry) => options.read(entry as Fields)),
    save(entries) {
      const kept = newest === 'first' ? entries.slice(0, most) : entries.slice(-most);
      const all = [
        ...kept.map((entry) => ({ ...entry, uid: owner() })),
        ...stored().filter((entry) => !isOwn(entry)),
      ];
      if (all.length) writeStored(key, all);
      else removeKey(key);
    },
  };
}
