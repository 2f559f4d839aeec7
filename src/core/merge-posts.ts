import type { Comment, Post } from './records';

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
export function mergeLikeGuard(posts: Post[], guard: LikeGuard | undefined): Post[] {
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
  /** The pages loaded below it. */
  older: Post[];
}

export interface MergedFeed extends Feed {
  /** What is in neither any more. It may still be open on the screen. */
  dropped: Post[];
}

/**
 * The feed after the server's newest page has arrived. Posts that this phone is publishing stay, and
 * stay the same records, since a running upload writes its progress into them. `published` says where
 * those go that are on the server but not in its list yet.
 */
export function mergeFirstPage(
  feed: Feed,
  page: readonly Post[],
  published: 'first' | 'last' = 'first',
): MergedFeed {
  const fresh = eachOnce(page);
  const ids = new Set(fresh.map((post) => post.id));
  const clientIds = new Set(fresh.map((post) => post.clientId));
  const isWaiting = (post: Post) =>
    post.pending && !ids.has(post.id) && !(post.clientId && clientIds.has(post.clientId));

  const waiting = feed.posts.filter(isWaiting);
  const last = published === 'last' ? waiting.filter((one) => !one.sending && !one.sendError) : [];
  const first = waiting.filter((post) => !last.includes(post));
  const posts = [...first, ...fresh, ...last];
  const older = olderAfter(feed, fresh);
  const kept = new Set([...posts, ...older].map((post) => post.id));
  return {
    posts,
    older,
    dropped: [...feed.posts, ...feed.older].filter((one) => !kept.has(one.id)),
  };
}

/** A post that was sent twice is listed twice; its first copy counts. */
function eachOnce(page: readonly Post[]): Post[] {
  const seen = new Set<string>();
  return page.filter(({ clientId }) => {
    if (!clientId) return true;
    const isFirst = !seen.has(clientId);
    seen.add(clientId);
    return isFirst;
  });
}

/**
 * Each new post pushes one off the newest page. It belongs on top of the older pages then, for nobody
 * asks the server for it again.
 */
function olderAfter({ posts, older }: Feed, fresh: readonly Post[]): Post[] {
  if (!older.length || fresh.length < FEED_PAGE) return older;
  const held = new Set([...posts, ...older].map((post) => post.id));
  // More than a page is new: what lies between is not known, so paging begins anew from here.
  if (!fresh.some((post) => held.has(post.id))) return [];
  const listed = new Set([...fresh, ...older].map((post) => post.id));
  const above = Math.min(...fresh.map((post) => post.ts));
  const below = Math.max(...older.map((post) => post.ts));
  const pushed = posts.filter(
    (post) => !post.pending && !listed.has(post.id) && post.ts <= above && post.ts >= below,
  );
  return pushed.length ? [...pushed, ...older] : older;
}
