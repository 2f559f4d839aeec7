import { API } from '../../core/api';
import { G } from '../../core/base/app';
import { listOf } from '../../core/base/read';
import {
  FEED_PAGE,
  type Feed,
  leavesGap,
  mergeNewest,
  type NewestPosts,
  postsSignature,
} from '../../core/document/merge-posts';
import { Store } from '../../core/document/store';
import { readPost } from '../../core/readers/read-post';
import type { Post } from '../../core/records';
import type { ReqOptions } from '../../core/server/request';
import { takePosts } from '../members/take-posts';
import { placeIn } from '../page/render';
import { ui } from '../state/ui';

/** The newest posts as the server has them; null when its reply is no list. */
export async function fetchNewest(options?: ReqOptions): Promise<NewestPosts | null> {
  const held = postsSignature(Store.get().posts);
  let reply = await API.posts(options);
  // An event was faster: the list may not know of it, and would undo it.
  if (postsSignature(Store.get().posts) !== held) reply = await API.posts(options);
  return Array.isArray(reply) ? completeNewest(reply) : null;
}

/** What the feed holds now; the pull, its own poll and the reader's paging all change it. */
export function feedNow(): Feed {
  return { posts: Store.get().posts, older: ui.postsOlder };
}

/** Further pages that may be fetched to meet the feed. After more news than that, it begins anew. */
const FARTHEST = 4;

/**
 * The newest posts of the server, from its reply to the first page on. Who has paged far back and
 * returns after much has happened keeps their place: further pages are fetched until they meet the
 * feed that stands.
 */
export async function completeNewest(reply: readonly unknown[]): Promise<NewestPosts> {
  let posts = listOf(reply, readPost);
  let hasMore = reply.length >= FEED_PAGE;
  for (let pages = 0; pages < FARTHEST && hasMore; pages++) {
    const feed = feedNow();
    const before = posts.at(-1)?.ts;
    if (!isBeingRead() || !before || !leavesGap(feed, posts)) break;
    const next = await API.posts({ silent: true, before, limit: FEED_PAGE });
    if (!Array.isArray(next)) break;
    posts = [...posts, ...listOf(next, readPost)];
    hasMore = next.length >= FEED_PAGE;
  }
  return { posts, hasMore };
}

/** Somebody has gone down in it, or is in one of its posts now. */
function isBeingRead(): boolean {
  return Boolean(ui.postsOlder?.length || placeIn('community'));
}

/** Merges them into the feed, with the likes that the server did not know of yet. */
export function takeNewest({ posts, hasMore }: NewestPosts, published: 'first' | 'last'): void {
  const stored = Store.get();
  const feed = mergeNewest(feedNow(), { posts: takePosts(posts), hasMore }, published);
  stored.posts = feed.posts;
  ui.postsOlder = feed.older;
  if (!feed.older.length) ui.postsHasMore = hasMore;
  Store.save();
  forgetArrived(feed.dropped);
}

/** Posts that this phone was publishing stand under the server's ids now, also if only its answer was lost. */
function forgetArrived(dropped: readonly Post[]): void {
  for (const { id, pending, sendError } of dropped) {
    if (pending) Store.forgetPost(id);
    if (sendError && G._publishJobs) delete G._publishJobs[id];
  }
}
