import { API } from '../../core/api';
import { record, text } from '../../core/base/read';
import { moveKey, readStored } from '../../core/base/storage';
import { keysThat } from '../../core/base/stored-keys';
import { Store } from '../../core/document/store';
import { farewells } from '../state/belongings';

/** Some keys name nobody: they speak of whoever is signed in. That of others waits behind their uid. */
function putAway(uid: string): void {
  for (const key of keysThat('changes')) moveKey(key, `${key}.${uid}`);
}

/** For the member who is here now. */
export function bringBackKeys(): void {
  const { uid } = Store.get().me;
  if (!uid) return;
  // Earlier versions left them to whoever came next. The result still says whose they were.
  const former = text(record(readStored('qnl.sv.mbti')).uid);
  if (former && former !== uid) putAway(former);
  for (const key of keysThat('changes')) moveKey(`${key}.${uid}`, key);
}

farewells.push(() => {
  const { uid } = Store.get().me;
  // The demonstration has one account, which stays.
  if (uid && API.isRemote()) putAway(uid);
});
