import { readStored, removeKey, writeStored } from '../core/storage';
import { Store } from '../core/store';
import { belongings, isKicked } from './leave-account';

interface OwnRecordOptions<T> {
  /** In the phone's storage; the account's uid is added. */
  key: string;
  /** Makes the record of what was stored, also of nothing or of nonsense. */
  read(stored: unknown): T;
  /** It is deleted when the member signs out, instead of waiting for them. After a kick it waits. */
  leaves?: true;
  /** Stands in the key for the uid while nobody is signed in. */
  nobody?: string;
}

export interface OwnRecord<T> {
  /** The same object until the account changes. Change it, then call `save`. */
  get(): T;
  save(value?: T): void;
  /** Another page of this phone has written it: the next `get` reads it again. */
  forget(): void;
}

/** What a feature keeps of one account outside the stored document. Nobody else on this phone sees it. */
export function ownRecord<T>(options: OwnRecordOptions<T>): OwnRecord<T> {
  const { key, read, leaves, nobody = 'me' } = options;
  let held: { address: string; value: T } | null = null;
  const address = (): string => `${key}.${Store.get().me.uid || nobody}`;
  const get = (): T => {
    const here = address();
    if (held?.address !== here) {
      held = { address: here, value: read(readStored(here)) };
    }
    return held.value;
  };
  belongings.push(() => {
    if (leaves && held) {
      if (isKicked) writeStored(held.address, held.value);
      else removeKey(held.address);
    }
    held = null;
  });
  return {
    get,
    save(value = get()) {
      held = { address: address(), value };
      writeStored(held.address, value);
    },
    forget() {
      held = null;
    },
  };
}
