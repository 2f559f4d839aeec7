import { mergeLikeGuard } from '../core/merge-posts';
import type { Post } from '../core/records';
import { Store } from '../core/store';
import { ui } from './ui';
import { keepUnsentComment } from './unsent-comment';

/**
 * The records of posts that the server has sent, brought up to date. What the member has just done and
 * the server did not know of yet stays as it is.
 */
export function takePosts(copies: readonly Post[]): Post[] {
  copies.forEach(keepUnsentComment);
  return Store.keepPosts(mergeLikeGuard(copies, ui.likeGuard));
}

/**
 * The same for a page of older posts, or of one member's. The newest ones have a poll of their own, which
 * notices when an event was faster than a reply; they are left to it.
 */
export function takePage(copies: readonly Post[]): Post[] {
  const newest = new Map(Store.get().posts.map((post) => [post.id, post]));
  return copies.flatMap((copy) => newest.get(copy.id) ?? takePosts([copy]));
}
