/*
 * Stores the newest overview together with its time and the account's uid, and hands it back only
 * while it can still be used.
 */
import { type Fields, isRecord, number, record, text } from '../../core/base/read';
import { readStored, writeStored } from '../../core/base/storage';
import { HOUR } from '../../core/base/time';
import { Store } from '../../core/document/store';
import { KEY_OVERVIEW } from './keys';

const CACHE_TTL = 6 * HOUR;

/** The last good overview of this account, as the server sent it. */
export function readCache(): Fields | null {
  const { at, data, uid } = record(readStored(KEY_OVERVIEW));
  const writtenAt = number(at);
  const isMine = uid === undefined || text(uid) === Store.get().me.uid;
  // A time of 0 counts as no entry, and anything older than six hours is dropped.
  if (!isMine || !writtenAt || Date.now() - writtenAt > CACHE_TTL) return null;
  // Without regions there is no page to draw from it.
  return isRecord(data) && data.regions ? data : null;
}

export function writeCache(data: Fields): void {
  writeStored(KEY_OVERVIEW, { at: Date.now(), data, uid: Store.get().me.uid });
}
