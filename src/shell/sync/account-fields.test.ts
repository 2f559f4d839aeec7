import { expect, test } from 'vitest';
import { blankMe } from '../../core/base/blank';
import { readAccount } from '../../core/readers/read-account';
import type { Me } from '../../core/records';
import { accountAfter } from './account-fields';

const NOW = Date.parse('2026-11-30T12:00:00Z');

function signedIn(reply: object, stored: Partial<Me> = {}): Partial<Me> {
  const read = readAccount({ uid: 'u7', name: '晚风', code: '100042', ...reply });
  return accountAfter('signIn', read ?? {}, { ...blankMe(), ...stored }, NOW);
}

test('what a short reply leaves out is nothing, or stays', () => {
  const stored = {
    pass: 'h1',
    xp: 320,
    xpDay: 15,
    streak: 4,
    streakBest: 9,
    muteUntil: NOW + 1000,
    flowers: 6,
    checkinToday: true,
    achievements: [{ key: 'a' }],
    official: true,
    bio: '写词',
    birthdayAge: 24,
  };
  expect(signedIn({}, stored)).toMatchObject({
    pass: '',
    xp: 320,
    xpDay: 0,
    streak: 0,
    streakBest: 9,
    muteUntil: 0,
    muted: false,
    flowers: 6,
    checkinToday: false,
    achievements: [],
    official: false,
    nameQuota: 2,
    avatarQuota: 3,
    vType: 'blue',
    security: { score: 100, level: '优秀', violations: 0, banned: false },
  });
  // The account's full record brings these.
  expect(Object.keys(signedIn({}, stored))).not.toContain('bio');
  expect(Object.keys(signedIn({}, stored))).not.toContain('birthdayAge');
});

test('what the reply says counts', () => {
  const days = Array.from({ length: 45 }, (_, i) => `2026-10-${i}`);
  const reports = Array.from({ length: 80 }, (_, i) => ({ target: `${i}` }));
  const rows: [object, Partial<Me>][] = [
    [{}, { uid: 'u7', name: '晚风', code: '100042' }],
    [{ checkedToday: true }, { checkinToday: true }],
    [{ checkinDays: days }, { checkinDays: days.slice(15) }],
    [{ muteUntil: NOW + 5000 }, { muted: true }],
    [{ muted: true }, { muted: true }],
    [{ postBlockUntil: NOW - 5000 }, { postBlocked: false }],
    [{ uid: 'official' }, { official: true }],
    [{ lvShow: 'name' }, { lvShow: 'name' }],
    [{ achTimePublic: false }, { achTimePublic: false }],
    [{ birthdayAge: null }, { birthdayAge: 0 }],
  ];
  for (const [reply, expected] of rows) expect(signedIn(reply)).toMatchObject(expected);
  const { myReports } = signedIn({ myReports: reports });
  expect(myReports).toHaveLength(60);
  expect(myReports?.at(-1)?.target).toBe('59');
});
