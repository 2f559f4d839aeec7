import type { Comment, Post } from '../records';

/** A full page of the server's feed. A shorter one is the last. */
export const FEED_PAGE = 30;

const SIGNED_POSTS = 40;

/** Changes with whatever a member can see of the newest posts. */
export function postsSignature(posts: readonly Post[]): string {
  return posts.slice(0, SIGNED_POSTS).map(postSignature).join('|');
}

function postSignature(post: Post): string {
  return [
    post.id,
    post.comments.length,
    post.likes,
    post.flowers ?? 0,
    post.likeUnread ?? 0,
    post.xpReviewed ? 1 : 0,
    post.deleted ? 1 : 0,
    post.featured ? 1 : 0,
    post.birthdayToday ? 1 : 0,
    post.reviewStatus,
    post.avatar,
    post.photo,
    post.audio,
    post.audioTitle,
    post.media.map((entry) => (typeof entry === 'string' ? entry : JSON.stringify(entry))),
    post.video,
    post.pendingReview || post.riskReviewPending ? 1 : 0,
    post.comments.slice(-2).map(commentSignature),
  ].join(':');
}

function commentSignature({ uid, avatar, photo, name, text }: Comment): string {
  return [uid, avatar, photo || 0, name, text.slice(0, 40)].join(',');
}

/** The likes given here lately, by post id. */
export type LikeGuard = Record<string, { liked: boolean; at: number }>;

const GUARDED = 30_000;

/**
 * Puts back the likes that the member has just given or taken, where the server made its list before
 * it knew. The same posts are returned.
 */
export function mergeLikeGuard<T extends readonly Post[]>(
  posts: T,
  guard: LikeGuard | undefined,
): T {
  if (!guard) return posts;
  const now = Date.now();
  for (const id of Object.keys(guard)) {
    if (now - (guard[id]?.at ?? 0) > GUARDED) delete guard[id];
  }
  for (const post of posts) {
    const mine = Object.hasOwn(guard, post.id) ? guard[post.id] : undefined;
    if (!mine || mine.liked === post.liked) continue;
    post.liked = mine.liked;
    post.likes = Math.max(0, post.likes + (mine.liked ? 1 : -1));
  }
  return posts;
}

export interface Feed {
  /** The newest page, with the posts that this phone is publishing. Stored. */
  posts: Post[];
  /** What follows it without a gap. Missing at a start, when the stored page is of another day. */
  older?: Post[] | undefined;
}

/** The server's newest posts. */
export interface NewestPosts {
  posts: readonly Post[];
  /** Whether the server has older posts than these. */
  hasMore: boolean;
}

export interface MergedFeed extends Required<Feed> {
  older: Post[];
  /** What is in neither any more. It may still be open on the screen. */
  dropped: Post[];
}

/**
 * The feed after the server's newest posts have arrived. Posts that this phone is publishing stay, and
 * stay the same records, since a running upload writes its progress into them. `published` says where
 * those go that are on the server but not in its list yet.
 */
export function mergeNewest(
  feed: Feed,
  { posts: page, hasMore }: NewestPosts,
  published: 'first' | 'last' = 'first',
): MergedFeed {
  // A post that was sent twice is listed twice.
  const fresh = eachOnce(page, ({ clientId, id }) => clientId || id);
  const ids = new Set(fresh.map((post) => post.id));
  const clientIds = new Set(fresh.map((post) => post.clientId));
  const isWaiting = (post: Post) =>
    post.pending && !ids.has(post.id) && !(post.clientId && clientIds.has(post.clientId));

  const waiting = feed.posts.filter(isWaiting);
  const last = published === 'last' ? waiting.filter((one) => !one.sending && !one.sendError) : [];
  const first = waiting.filter((post) => !last.includes(post));
  const posts = [...first, ...fresh, ...last];
  const below = hasMore ? olderAfter(feed, fresh) : (feed.older ?? []);
  const older = below.filter((post) => !ids.has(post.id));
  const kept = new Set([...posts, ...older].map((post) => post.id));
  return {
    posts,
    older,
    dropped: [...feed.posts, ...(feed.older ?? [])].filter((one) => !kept.has(one.id)),
  };
}

/** Of posts with the same name the first counts. */
function eachOnce(posts: readonly Post[], nameOf = ({ id }: Post) => id): Post[] {
  const seen = new Set<string>();
  return posts.filter((post) => {
    const name = nameOf(post);
    const isFirst = !seen.has(name);
    seen.add(name);
    return isFirst;
  });
}

/**
 * Whether posts that nobody knows yet lie between the newest ones and the feed. Only the lower end
 * tells: the uppermost may have come by themselves, as events.
 */
export function leavesGap(feed: Feed, newest: readonly Post[]): boolean {
  const end = newest.at(-1);
  if (!end || end.ts <= feedEnd(feed)) return false;
  return !wholeFeed(feed).some((post) => post.id === end.id);
}

/**
 * Each new post pushes one off the newest page. It goes on top of the older ones then: nobody would ask
 * the server for it again, and somebody may be reading it. With pages of three, where the feed held
 * 9 8 7 and under them 6 5 4:
 *
 *   the server lists   the older ones are   because
 *   10 9 8             7 6 5 4              7 was pushed off
 *   9 7 6              5 4                  8 is missing above the end of the page: it was deleted
 *   14 13 12           none                 nobody knows what lies between 12 and 9
 */
function olderAfter(feed: Feed, fresh: readonly Post[]): Post[] {
  const { posts, older } = feed;
  const pageEnd = fresh.at(-1);
  if (!older || !pageEnd || leavesGap(feed, fresh)) return [];
  const listed = new Set([...fresh, ...older].map((post) => post.id));
  // Where older ones were deleted, the page reaches below what is left of them.
  const end = Math.min(feedEnd(feed), feedEnd({ posts }));
  // A post that was reviewed late came by itself. If it belongs below the end, paging will find it.
  const isPushed = (post: Post) =>
    !post.pending && !listed.has(post.id) && post.ts <= pageEnd.ts && post.ts >= end;
  return [...posts.filter(isPushed), ...older].sort((a, b) => b.ts - a.ts);
}

/** The oldest post down to which the feed is whole: older ones are asked for from here. */
export function feedEnd({ posts, older = [] }: Feed): number {
  const isPlaced = (post: Post) => !post.pending && post.ts > 0;
  return (older.findLast(isPlaced) ?? posts.findLast(isPlaced))?.ts ?? 0;
}

/** The older posts with the next page under them. */
export function addOlderPage({ posts, older = [] }: Feed, page: readonly Post[]): Post[] {
  const held = new Set([...posts, ...older].map((post) => post.id));
  return [...older, ...eachOnce(page).filter(({ id }) => !held.has(id))];
}

/** All posts of the feed in their order, each once. */
export function wholeFeed({ posts, older = [] }: Feed): Post[] {
  return eachOnce([...posts, ...older]);
}
