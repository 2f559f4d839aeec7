/*
 * Checks that an early reply goes only to the same question, once and while it is new, and that a
 * failed one is forgotten.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { connection } from './connection';
import { keepEarly, takeEarly } from './early-replies';

afterEach(() => {
  vi.useRealTimers();
});

test.each([
  { case: 'serves the first who asks for the same', change: () => {}, serves: true },
  { case: 'is taken once', change: () => takeEarly('/api/me'), serves: false },
  { case: 'never serves another account', change: () => use({ token: 'b' }), serves: false },
  { case: 'never serves another server', change: () => use({ base: 'https://b' }), serves: false },
  { case: 'grows old', change: () => vi.advanceTimersByTime(60_000), serves: false },
])('an early reply $case', async ({ change, serves }) => {
  // The fake clock also drives `Date.now`, so 60 seconds bring the age exactly to the limit, which
  // already counts as old.
  vi.useFakeTimers();
  use({ token: 'a', base: 'https://a' });
  keepEarly('/api/me', Promise.resolve('reply'));
  change();
  expect(await takeEarly('/api/me')).toBe(serves ? 'reply' : undefined);
});

test('what failed before it was wanted is asked again', async () => {
  const failure = Promise.reject(new Error('lost'));
  keepEarly('/api/me', failure);
  // `keepEarly` attached its handler first, so the entry is gone once this wait ends.
  await failure.catch(() => {});
  expect(takeEarly('/api/me')).toBeUndefined();
});

function use(changes: Partial<typeof connection>): void {
  Object.assign(connection, changes);
}
