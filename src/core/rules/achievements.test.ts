/*
 * Checks how `achOf` joins locally counted progress with the records a server sent. The first test
 * looks up single achievements by key, and the second sends a key that the catalogue lacks. Both
 * go through the whole of `achOf`, so counting and merging are tested together.
 */
import { expect, test } from 'vitest';
import type { Achievement, User } from '../records';
import { ACHIEVEMENTS, achOf, type Counters } from './achievements';

function find(key: string, user: User, stats?: Counters): Achievement | undefined {
  return achOf(user, stats).find((one) => one.key === key);
}

test('what a member did and what the server says make one list', () => {
  const sent = (achievement: Achievement): User => ({ achievements: [achievement] });
  // A sent record without `got` counts as got and fills progress up to the target, here 3. An
  // explicit `got: false` wins over a local streak of 5 and lowers progress to 2. An empty name or
  // a different quality changes nothing, yet a `holders` of 0 is kept.
  const rows: [string, User, Counters, Partial<Achievement>][] = [
    ['achFirst', {}, {}, { got: true, now: 1, qualityLabel: '稀有', on: true }],
    ['achStay', {}, { streak: 9 }, { got: true, now: 3 }],
    ['achStay', sent({ key: 'achStay' }), {}, { got: true, now: 3 }],
    [
      'achStay',
      sent({ key: 'achStay', got: false, now: 2 }),
      { streak: 5 },
      { got: false, now: 2 },
    ],
    ['achLetterHeart', { lettersSent: 5 }, { letterReplies: 2 }, { got: false, now: 2 }],
    ['achVeteran', { xp: 9000, lv: 6 }, {}, { got: true, now: 6 }],
    ['achVeteran', { xp: 9000 }, {}, { got: false, now: 2 }],
    ['achFlower', { achShow: { achFlower: false } }, { flowerSent: 4 }, { now: 4, on: false }],
    // The first five are counted by the server alone.
    ['achSevenLimit', {}, { streak: 30 }, { got: false, now: 0, limited: true, limit: 5 }],
    [
      'achSevenLimit',
      sent({ key: 'achSevenLimit', ordinal: 2, holders: 0, name: '', quality: 'rare' }),
      {},
      { got: true, now: 7, ordinal: 2, holders: 0, name: '七日恒心', quality: 'myth' },
    ],
  ];
  for (const [key, user, stats, expected] of rows) {
    // Compares only the fields a row names; the key is the message that tells which row failed.
    expect(find(key, user, stats), key).toMatchObject(expected);
  }
});

test('achievements of a later version come last, as they were sent', () => {
  const later = { key: 'achSnow', name: '踏雪', got: true };
  const list = achOf({ achievements: [later] });
  expect(list).toHaveLength(ACHIEVEMENTS.length + 1);
  expect(list.at(-1)).toEqual(later);
});
