import { readStored, writeStored } from '../../core/base/storage';
import type { OwnKey } from '../../core/base/stored-keys';
import { Store } from '../../core/document/store';
import { belongings } from './belongings';

interface OwnRecordOptions<T> {
  /** What becomes of it when its member leaves stands there too. The account's uid is added. */
  key: OwnKey;
  /** Makes the record of what was stored, also of nothing or of nonsense. */
  read(stored: unknown): T;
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
  const { key, read, nobody = 'me' } = options;
  let held: { address: `${OwnKey}.${string}`; value: T } | null = null;
  const address = () => `${key}.${Store.get().me.uid || nobody}` as const;
  const get = (): T => {
    const here = address();
    if (held?.address !== here) {
      held = { address: here, value: read(readStored(here)) };
    }
    return held.value;
  };
  const forget = (): void => {
    held = null;
  };
  belongings.push(forget);
  return {
    get,
    save(value = get()) {
      held = { address: address(), value };
      writeStored(held.address, value);
    },
    forget,
  };
}
