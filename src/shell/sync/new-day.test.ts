import { afterEach, expect, test, vi } from 'vitest';
import { blankPost } from '../../core/base/blank';
import { emptySeed } from '../../core/document/seed';
import { Store } from '../../core/document/store';
import { applyMe } from './account';
import { endFormerDay, heedServerDay } from './new-day';

vi.mock('../page/render');
vi.stubGlobal('document', new EventTarget());
afterEach(() => void vi.useRealTimers());

test.each([
  ['the same evening', '2026-12-05T23:59:00+08:00', true],
  ['after midnight', '2026-12-06T00:01:00+08:00', false],
  ['three weeks later', '2026-12-26T12:00:00+08:00', false],
])('the app starts without a server %s', (_, now, isBirthday) => {
  vi.useFakeTimers({ now: new Date('2026-12-05T09:00:00+08:00') });
  Store.data = emptySeed();
  const birthday = { filled: true, today: true, m: 12, d: 5 };
  applyMe({ uid: 'u1', today: '2026-12-5', birthdayToday: true, birthdaySelf: birthday, birthday });
  const stored = Store.get();
  stored.posts = [{ ...blankPost(), uid: 'u2', birthdayToday: true }];
  const friend = { uid: 'u2', birthdayToday: true };
  stored.users.u2 = friend;
  vi.setSystemTime(new Date(now));
  endFormerDay();
  const { me, posts } = stored;
  const own = [me.birthdayToday, me.birthdaySelf?.today, me.birthday?.today];
  const others = [posts[0]?.birthdayToday ?? false, friend.birthdayToday];
  expect([...own, ...others]).toEqual(Array(5).fill(isBirthday));
});

test('a page that lay open overnight congratulates nobody whose birthday is over', () => {
  const friend = { uid: 'u2', birthdayToday: true };
  Store.data = emptySeed();
  Store.get().users.u2 = friend;
  const seen = ['2026-12-5', '2026-12-5', '2026-12-6'].map((serverDay) => {
    Store.get().me.serverDay = serverDay;
    heedServerDay();
    return friend.birthdayToday;
  });
  expect(seen).toEqual([true, true, false]);
});
