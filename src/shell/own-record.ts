import { parseJson } from '../core/read';
import { readKey, removeKey, writeKey } from '../core/storage';
import { Store } from '../core/store';
import { belongings } from './leave-account';

interface OwnRecordOptions<T> {
  /** In the phone's storage; the account's uid is added. */
  key: string;
  /** Makes the record of what was stored, also of nothing or of nonsense. */
  read(stored: unknown): T;
  /** It is deleted when the member signs out, instead of waiting for them. */
  leaves?: true;
}

export interface OwnRecord<T> {
  /** The same object until the account changes. Change it, then call `save`. */
  get(): T;
  save(value?: T): void;
}

/** What a feature keeps of one account outside the stored document. Nobody else on this phone sees it. */
export function ownRecord<T>({ key, read, leaves }: OwnRecordOptions<T>): OwnRecord<T> {
  let held: { address: string; value: T } | null = null;
  const address = (): string => `${key}.${Store.get().me.uid || 'me'}`;
  const get = (): T => {
    const here = address();
    if (held?.address !== here) {
      held = { address: here, value: read(parseJson(readKey(here) ?? '')) };
    }
    return held.value;
  };
  belongings.push(() => {
    if (leaves && held) removeKey(held.address);
    held = null;
  });
  return {
    get,
    save(value = get()) {
      held = { address: address(), value };
      writeKey(held.address, JSON.stringify(value));
    },
  };
}
