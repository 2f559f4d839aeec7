import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FEED_PAGE, mergeFirstPage, mergeLikeGuard, postsSignature } from './merge-posts';
import type { Post } from './records';

function post(n: number, fields: Partial<Post> = {}): Post {
  return {
    id: `p${n}`,
    uid: 'u1',
    name: '',
    avatar: 0,
    photo: '',
    ts: n,
    text: '',
    tags: [],
    media: [],
    likes: 0,
    liked: false,
    comments: [],
    ...fields,
  };
}

/** The posts from the newest to the oldest. */
const run = (newest: number, oldest: number): Post[] =>
  Array.from({ length: newest - oldest + 1 }, (_, i) => post(newest - i));
const ids = (posts: readonly Post[]) => posts.map((one) => one.id);

test('paged feeds keep every post while new ones push the old ones down', () => {
  fc.assert(
    fc.property(fc.array(fc.integer({ min: 0, max: FEED_PAGE - 1 }), { maxLength: 20 }), (news) => {
      let newest = 100;
      let feed = { posts: run(100, 71), older: run(70, 41) };
      for (const more of news) {
        newest += more;
        feed = mergeFirstPage(feed, run(newest, newest - FEED_PAGE + 1));
      }
      expect(ids([...feed.posts, ...feed.older])).toEqual(ids(run(newest, 41)));
    }),
  );
});

test('after more news than one page holds, paging begins anew', () => {
  const merged = mergeFirstPage({ posts: run(100, 71), older: run(70, 41) }, run(140, 111));
  expect(merged.older).toEqual([]);
  expect(merged.dropped).toHaveLength(60);
});

test('a post that the server no longer lists leaves the feed and stays findable', () => {
  const page = run(101, 71).filter((one) => one.id !== 'p80');
  const merged = mergeFirstPage({ posts: run(100, 71), older: run(70, 41) }, page);
  expect(ids(merged.posts)).not.toContain('p80');
  expect(ids(merged.older)).not.toContain('p80');
  expect(ids(merged.dropped)).toEqual(['p80']);
  expect(mergeFirstPage({ posts: run(3, 1), older: [] }, []).posts).toEqual([]);
});

test('posts being published stay the same records until the server lists them', () => {
  const failed = post(9, { id: 'x1', clientId: 'c1', pending: true, sendError: '发送失败' });
  const sent = post(8, { id: 'x2', clientId: 'c2', pending: true });
  const stored = [failed, sent, post(1)];
  const waiting = mergeFirstPage({ posts: stored, older: [] }, [post(2)]);
  expect(waiting.posts).toEqual([failed, sent, post(2)]);
  expect(waiting.posts[0]).toBe(failed);
  const polled = mergeFirstPage({ posts: stored, older: [] }, [post(2)], 'last');
  expect(polled.posts).toEqual([failed, post(2), sent]);

  const listed = post(10, { clientId: 'c1' });
  const again = post(11, { clientId: 'c1' });
  expect(ids(mergeFirstPage({ posts: stored, older: [] }, [listed, again]).posts)).toEqual([
    'x2',
    'p10',
  ]);
});

beforeEach(() => vi.useFakeTimers({ now: 100_000 }));
afterEach(() => vi.useRealTimers());

test('a like given here wins over an older list for 30 seconds', () => {
  const guard = { p1: { liked: true, at: 70_000 }, p2: { liked: false, at: 69_999 } };
  const list = [post(1, { likes: 4 }), post(2, { likes: 4, liked: true })];
  mergeLikeGuard(list, guard);
  expect(list.map(({ liked, likes }) => [liked, likes])).toEqual([
    [true, 5],
    [true, 4],
  ]);
  expect(Object.keys(guard)).toEqual(['p1']);
  mergeLikeGuard(list, guard);
  expect(list[0]?.likes).toBe(5);
  const none = [post(1, { liked: true })];
  expect(mergeLikeGuard(none, { p1: { liked: false, at: 99_000 } })[0]?.likes).toBe(0);
});

test('the signature follows what members see of the newest 40 posts', () => {
  const posts = run(50, 1);
  const signature = postsSignature(posts);
  const changed = (at: number, fields: Partial<Post>) =>
    postsSignature(posts.map((one, i) => (i === at ? { ...one, ...fields } : one))) !== signature;
  const comment = { name: '小岚', text: '好听', ts: 1 };
  expect(changed(0, { likes: 1 })).toBe(true);
  expect(changed(39, { comments: [comment] })).toBe(true);
  expect(changed(5, { media: ['/media/i_1'] })).toBe(true);
  expect(changed(40, { likes: 1 })).toBe(false);
  expect(changed(0, { fresh: true })).toBe(false);
});
