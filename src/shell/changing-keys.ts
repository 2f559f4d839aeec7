import { API } from '../core/api';
import { record, text } from '../core/read';
import { readKey, readStored, removeKey, writeKey } from '../core/storage';
import { Store } from '../core/store';
import { keysThat, type StoredKey } from '../core/stored-keys';
import { farewells } from './leave-account';

/** Some keys name nobody: they speak of whoever is signed in. That of others waits behind their uid. */
function putAway(uid: string): void {
  for (const key of keysThat('changes')) move(key, `${key}.${uid}`);
}

/** For the member who is here now. */
export function bringBackKeys(): void {
  const { uid } = Store.get().me;
  if (!uid) return;
  // Earlier versions left them to whoever came next. The result still says whose they were.
  const former = text(record(readStored('qnl.sv.mbti')).uid);
  if (former && former !== uid) putAway(former);
  for (const key of keysThat('changes')) move(`${key}.${uid}`, key);
}

function move(before: StoredKey, now: StoredKey): void {
  const value = readKey(before);
  if (value === null) return;
  writeKey(now, value);
  removeKey(before);
}

farewells.push(() => {
  const { uid } = Store.get().me;
  // The demonstration has one account, which stays.
  if (uid && API.isRemote()) putAway(uid);
});
