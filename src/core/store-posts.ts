import { G } from './app';
import { save, stored } from './document';
import { sameUid } from './identity';
import type { Post, Report } from './records';

/**
 * Posts that were on the screen and belong to no stored list: they slid off the first page, or came
 * with a profile. They can still be opened, but are no part of the feed.
 */
const seen = new Map<string, Post>();
const MOST_SEEN = 500;

export function rememberPosts(posts: readonly Post[]): void {
  for (const post of posts) {
    // Anew at the end, so that the longest unseen go first.
    seen.delete(post.id);
    seen.set(post.id, post);
  }
  for (const id of seen.keys()) {
    if (seen.size <= MOST_SEEN) break;
    seen.delete(id);
  }
}

export function forgetPost(id: string): void {
  seen.delete(id);
}

export function forgetPosts(): void {
  seen.clear();
}

export function findPost(id: string | null): Post | null {
  if (!id) return null;
  const isIt = (post: Post) => post.id === id;
  return stored().posts.find(isIt) ?? G.ui?.postsOlder?.find(isIt) ?? seen.get(id) ?? null;
}

/** On top of the feed. A copy that this phone was still publishing has arrived then. */
export function addPost(post: Post): Post {
  const document = stored();
  const isOwnCopy = (one: Post) => one.pending && one.clientId && one.clientId === post.clientId;
  document.posts = [post, ...document.posts.filter((one) => !isOwnCopy(one))];
  save();
  return post;
}

/** The same post can lie in several lists, each with a record of its own; all of them change. */
export function setLike(postId: string, liked: boolean, likes?: number): Post | null {
  const count = Number.isFinite(likes) ? Math.max(0, Math.round(likes ?? 0)) : undefined;
  const { posts, users, me } = stored();
  const older = G.ui?.postsOlder ?? [];
  const lists = [
    [...seen.values()],
    posts,
    older,
    ...Object.values(users).map((one) => one.posts),
    me.posts,
  ];
  let changed: Post | null = null;
  for (const list of lists) {
    for (const post of list ?? []) {
      if (post.id !== postId) continue;
      post.liked = liked;
      // Older servers say it here too.
      if (post.likedBy && !liked) post.likedBy = post.likedBy.filter((uid) => !sameUid(uid, 'me'));
      if (count !== undefined) post.likes = count;
      changed = post;
    }
  }
  save();
  return changed;
}

export function pushReport(report: Report): Report {
  stored().reports.unshift(report);
  save();
  return report;
}
