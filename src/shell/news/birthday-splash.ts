import { readKey, writeKey } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { serverDayKey } from '../../core/base/time';
import { Store } from '../../core/document/store';
import { sameAccount } from '../../core/server/connection';
import { whenFree } from '../frame/when-free';
import { room } from '../page/room';

/** Shown on one day of the year: phones do without it until then. */
const card = room(() => import('./birthday-card'), { isRare: true });

/** After a bad moment of the line: the day comes once a year. */
const AGAIN = 30_000;

/** Congratulates once for each account and birthday. */
export function maybeBirthdaySplash(): void {
  const { uid, birthdayToday, serverDay } = Store.get().me;
  if (!birthdayToday || !uid) return;
  const key: StoredKey = `qnl.bdaySplash.${uid}.${serverDay || serverDayKey(Date.now())}`;
  const wasShown = (): boolean => readKey(key) === '1';
  if (wasShown()) return;
  const isMine = sameAccount();
  card.fetch().then(
    ({ showCard }) =>
      whenFree(() => {
        // A game or half a sentence may have kept it waiting until the next day.
        const { me } = Store.get();
        if (!isMine() || wasShown() || !me.birthdayToday) return;
        writeKey(key, '1');
        showCard(me);
      }),
    () => setTimeout(maybeBirthdaySplash, AGAIN),
  );
}
