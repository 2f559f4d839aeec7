/*
 * Checks how a feed takes in the server's newest page, older pages, single events and deletions,
 * and how likes and signatures follow the posts. A small model of the server, a list sorted from
 * new to old, answers requests for pages, and the feed is compared with it. In the random test
 * each step changes server or feed and then merges the newest page, as later steps build on the
 * merged result. The clock is faked for all tests, which the like guard needs for exact ages.
 */
import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { blankPost } from '../base/blank';
import type { Post } from '../records';
import {
  addOlderPage,
  FEED_PAGE,
  feedEnd,
  mergeLikeGuard,
  mergeNewest,
  postsSignature,
  wholeFeed,
} from './merge-posts';

/**
 * One number serves as id and time, so p80 is newer than p79 and expected orders can be read from
 * the ids.
 */
function post(n: number, fields: Partial<Post> = {}): Post {
  return { ...blankPost(), id: `p${n}`, uid: 'u1', ts: n, ...fields };
}

/** The posts from the newest to the oldest. */
const run = (newest: number, oldest: number): Post[] =>
  Array.from({ length: newest - oldest + 1 }, (_, i) => post(newest - i));
const ids = (posts: readonly Post[]) => posts.map((one) => one.id);

/** What the server answers when asked for posts older than a time. */
const pageOf = (server: readonly Post[], before = Number.POSITIVE_INFINITY): Post[] =>
  server.filter((one) => one.ts < before).slice(0, FEED_PAGE);
/**
 * A full page counts as a sign of more, even when the server holds exactly 30 posts.
 */
const newest = (server: readonly Post[]) => {
  const posts = pageOf(server);
  return { posts, hasMore: posts.length >= FEED_PAGE };
};

/**
 * The meaning of n depends on the step: how many posts are new, where a late one falls in time, or
 * which index is deleted. A page step ignores it.
 */
type Step = { does: 'news' | 'event' | 'page' | 'late' | 'delete'; n: number };
/**
 * With n up to five above the page size, a burst of news can either overlap the feed or leave a
 * gap.
 */
const steps = fc.array(
  fc.record<Step>({
    does: fc.constantFrom('news', 'event', 'page', 'late', 'delete'),
    n: fc.integer({ min: 0, max: FEED_PAGE + 5 }),
  }),
  { maxLength: 30 },
);

test('whatever happens while somebody reads, the feed is whole down to its end', () => {
  fc.assert(
    fc.property(steps, (all) => {
      // These are 101 posts, several pages, so page steps have something to fetch.
      let server = run(1100, 1000);
      let feed = mergeNewest({ posts: [], older: [] }, newest(server));
      for (const { does, n } of all) {
        if (does === 'news') {
          const top = server[0]?.ts ?? 0;
          server = [...run(top + n, top + 1), ...server];
        } else if (does === 'event') {
          // The phone was away for most of the news and hears of the last one only.
          const top = server[0]?.ts ?? 0;
          // One more than n, so that even n = 0 brings a post for the event to announce.
          server = [...run(top + n + 1, top + 1), ...server];
          feed.posts.unshift(...server.slice(0, 1));
        } else if (does === 'page') {
          // The end of the feed is the bound of the request, and pageOf takes strictly older
          // posts, so the page starts right below it.
          feed = { ...feed, older: addOlderPage(feed, pageOf(server, feedEnd(feed))) };
        } else if (does === 'late') {
          // Reviewed long after it was written: it comes as an event, and stands first until then.
          const late = post(1000 + n * 2.5 + 0.25);
          // Times such as 1002.75 for n = 1 fall between the whole numbers of the other posts and
          // so tie with none. A repeated n would add the same id twice and is skipped.
          if (server.some((one) => one.id === late.id)) continue;
          server = [...server, late].sort((a, b) => b.ts - a.ts);
          feed.posts.unshift(late);
        } else {
          const gone = server[n]?.id;
          server = server.filter((one) => one.id !== gone);
          feed = {
            ...feed,
            posts: feed.posts.filter((one) => one.id !== gone),
            older: feed.older.filter((one) => one.id !== gone),
          };
        }
        feed = mergeNewest(feed, newest(server));
        const end = feedEnd(feed);
        // Compares order as well as content: down to its end the feed must equal the server's
        // list, with no gap and no leftover.
        expect(ids(wholeFeed(feed))).toEqual(ids(server.filter((one) => one.ts >= end)));
      }
    }),
    { numRuns: 300 },
  );
});

test('after more news than was fetched, paging begins anew', () => {
  const feed = { posts: run(100, 71), older: run(70, 41) };
  // The fetched page ends at 111 while the feed begins at 100. The ten posts between are unknown,
  // so all 60 old ones are dropped.
  const merged = mergeNewest(feed, newest(run(140, 1)));
  expect(merged.older).toEqual([]);
  expect(merged.dropped).toHaveLength(60);
});

test('a post that the server no longer lists leaves the feed and stays findable', () => {
  // Without p80 the newest 30 run from 101 down to 71. As p80 lies above that end and is not
  // listed, it cannot have been pushed off by news.
  const server = run(101, 1).filter((one) => one.id !== 'p80');
  const merged = mergeNewest({ posts: run(100, 71), older: run(70, 41) }, newest(server));
  expect(ids(wholeFeed(merged))).toEqual(ids(server.slice(0, 60)));
  expect(ids(merged.dropped)).toEqual(['p80']);
  expect(mergeNewest({ posts: run(3, 1), older: [] }, newest([])).posts).toEqual([]);
});

test('a stored page of another day gives way to the newest', () => {
  // The page reaches down to 76 and overlaps the stored one, yet no older posts appear, because
  // the feed came without an older list.
  expect(mergeNewest({ posts: run(100, 71) }, newest(run(105, 1)))).toMatchObject({ older: [] });
});

test('posts being published stay the same records until the server lists them', () => {
  const failed = post(9, { id: 'x1', clientId: 'c1', pending: true, sendError: '发送失败' });
  const sent = post(8, { id: 'x2', clientId: 'c2', pending: true });
  const feed = { posts: [failed, sent, post(1)], older: [] };
  const waiting = mergeNewest(feed, newest([post(2)]));
  expect(waiting.posts).toEqual([failed, sent, post(2)]);
  expect(waiting.posts[0]).toBe(failed);
  // With 'last' just the post that is neither sending nor failed moves below the page. The failed
  // one stays on top.
  expect(mergeNewest(feed, newest([post(2)]), 'last').posts).toEqual([failed, post(2), sent]);
  // One that failed weeks ago says nothing about how far the feed reaches.
  expect(feedEnd({ posts: [post(50), failed] })).toBe(50);

  const listed = post(10, { clientId: 'c1' });
  const again = post(11, { clientId: 'c1' });
  // Both listed posts carry c1: the first of them stays, and the failed post x1 gives way to it.
  // The post x2 is not listed and goes on waiting.
  expect(ids(mergeNewest(feed, newest([listed, again])).posts)).toEqual(['x2', 'p10']);
});

// A fixed clock makes the ages below exact to the millisecond.
beforeEach(() => vi.useFakeTimers({ now: 100_000 }));
afterEach(() => vi.useRealTimers());

test('a like given here wins over an older list for 30 seconds', () => {
  // At 100,000 the first like is exactly 30,000 ms old and still holds. The second is one
  // millisecond older and is deleted from the guard.
  const guard = { p1: { liked: true, at: 70_000 }, p2: { liked: false, at: 69_999 } };
  const list = [post(1, { likes: 4 }), post(2, { likes: 4, liked: true })];
  mergeLikeGuard(list, guard);
  expect(list.map(({ liked, likes }) => [liked, likes])).toEqual([
    [true, 5],
    [true, 4],
  ]);
  expect(Object.keys(guard)).toEqual(['p1']);
  // The post already shows the guarded state, so a second pass must not count the like again.
  mergeLikeGuard(list, guard);
  expect(list[0]?.likes).toBe(5);
  const none = [post(1, { liked: true })];
  // Taking a like from a count of 0 stops at 0 instead of giving −1.
  expect(mergeLikeGuard(none, { p1: { liked: false, at: 99_000 } })[0]?.likes).toBe(0);
});

test('the signature follows what members see of the newest 40 posts', () => {
  const posts = run(50, 1);
  const signature = postsSignature(posts);
  // Changes a copy of one post, so that each check starts from the same untouched list.
  const changed = (at: number, fields: Partial<Post>) =>
    postsSignature(posts.map((one, i) => (i === at ? { ...one, ...fields } : one))) !== signature;
  const comment = { name: '小岚', text: '好听', ts: 1 };
  expect(changed(0, { likes: 1 })).toBe(true);
  expect(changed(39, { comments: [comment] })).toBe(true);
  expect(changed(5, { media: ['/media/i_1'] })).toBe(true);
  // Index 39 is the fortieth post and the last one signed. Index 40 no longer counts.
  expect(changed(40, { likes: 1 })).toBe(false);
  expect(changed(0, { fresh: true })).toBe(false);
});
