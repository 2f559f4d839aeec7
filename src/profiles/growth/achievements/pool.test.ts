import { beforeEach, expect, test } from 'vitest';
import { emptySeed } from '../../../core/document/seed';
import { Store } from '../../../core/document/store';
import { achPool, gotKeys, ownAchievements } from './pool';

beforeEach(() => {
  Store.data = emptySeed();
  Object.assign(Store.get().me, { uid: 'u1', name: '林汐' });
});

test('a short record of a member neither tells a secret nor stands without a name', () => {
  Store.get().users.u2 = { uid: 'u2', achievements: [{ key: 'achStar', got: true }] };
  expect(achPool('u2')).toMatchObject([
    { key: 'achStar', name: '流量明星', hidden: true, limited: false, quality: 'myth' },
  ]);
});

test('the team holds what is no secret, whatever the server sent of it', () => {
  Store.get().users.official = { uid: 'official', achievements: [{ key: 'achStar', got: true }] };
  const list = achPool('official');
  expect(list).toHaveLength(14);
  expect(list.every((one) => one.got && !one.hidden && one.unlockedAt === 1_794_326_400_000)).toBe(
    true,
  );
});

test('what the demonstration counts as reached is reached everywhere', () => {
  Store.get().me.streak = 3;
  const lists = [ownAchievements(), achPool('me')];
  expect(lists.map((list) => list.find(({ key }) => key === 'achStay')?.got)).toEqual([true, true]);
});

test('the own page takes the server at its word, and the red dot goes out for both readings', () => {
  Store.get().me.achievements = [
    { key: 'achComment', got: false, now: 14 },
    // Not got for the page, got for the dot.
    { key: 'achFame' },
    { key: 'achSnow', name: '踏雪', got: true },
    { key: 'achFirst', got: true, on: false },
  ];
  const of = (key: string) => ownAchievements().find((one) => one.key === key);
  expect(of('achComment')).toMatchObject({ got: false, now: 14 });
  expect(of('achFame')).toMatchObject({ got: false });
  expect(of('achSnow')).toMatchObject({ got: true });
  expect(of('achFirst')).toMatchObject({ on: false });
  expect(gotKeys().sort()).toEqual(['achFame', 'achFirst', 'achSnow']);
});
