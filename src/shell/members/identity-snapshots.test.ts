/*
 * Checks the upkeep of author copies in stored posts and comments, and the one-time removal of
 * posts under the uid "me". Both work on the shared `Store`, so each test starts from an empty
 * seed, with a map in place of `localStorage`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { blankPost } from '../../core/base/blank';
import { emptySeed } from '../../core/document/seed';
import { Store } from '../../core/document/store';
import type { Comment } from '../../core/records';
import { purgeLegacySelfPosts, syncIdentitySnapshots } from './identity-snapshots';

const kept = new Map<string, string>();

beforeEach(() => {
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
  Store.data = emptySeed();
});
afterEach(() => {
  kept.clear();
  // The mode outlives a test; the purge does nothing unless it is remote.
  API.mode = 'mock';
  vi.unstubAllGlobals();
});

test('a new name reaches own posts, and own comments under those of others', () => {
  const stored = Store.get();
  Object.assign(stored.me, { uid: 'u7', name: '晚风', photo: '/media/new.jpg', lv: 3 });
  const comment = (uid: string): Comment => ({
    uid,
    name: '旧名',
    text: '',
    ts: 1,
    levelName: '甲',
  });
  // "7" and "u7" are the same member. The anonymous post is left out before its comments are
  // gathered, so the own comment there stays old too.
  stored.posts = [
    { ...blankPost(), uid: '7', name: '旧名', nameColor: '#123456' },
    { ...blankPost(), uid: 'u8', name: '别人', comments: [comment('u7'), comment('u8')] },
    { ...blankPost(), uid: 'u7', name: '匿名同好', anon: true, comments: [comment('u7')] },
  ];
  syncIdentitySnapshots(stored);
  const [own, other, masked] = stored.posts;
  expect(masked?.name).toBe('匿名同好');
  expect(masked?.comments[0]?.name).toBe('旧名');
  expect(own).toMatchObject({ name: '晚风', photo: '/media/new.jpg', lv: 3 });
  expect(own?.nameColor).toBe('');
  expect(other?.name).toBe('别人');
  expect(other?.comments.map((one) => one.name)).toEqual(['晚风', '旧名']);
  // Old fields are deleted before the new are laid on, so one that the account lacks does not
  // linger.
  expect(other?.comments[0]).not.toHaveProperty('levelName');
});

test('posts of old versions go once for each account', () => {
  API.mode = 'remote';
  const stored = Store.get();
  const left = (uid: string): number => {
    stored.me.uid = uid;
    stored.posts = [
      { ...blankPost(), uid: 'me' },
      { ...blankPost(), uid: 'u7' },
    ];
    purgeLegacySelfPosts();
    return stored.posts.length;
  };
  // The first u7 call drops the "me" post and leaves a mark, so the second keeps both. u8 has its
  // own mark; an empty uid returns early.
  expect([left('u7'), left('u7'), left('u8'), left('')]).toEqual([1, 2, 1, 2]);
});
