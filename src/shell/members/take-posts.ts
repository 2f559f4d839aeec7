import { mergeLikeGuard } from '../../core/document/merge-posts';
import { Store } from '../../core/document/store';
import type { Post } from '../../core/records';
import { ui } from '../state/ui';
import { keepUnsentComment } from '../words/unsent-comment';

/**
 * The records of posts that the server has sent, brought up to date. What the member has just done and
 * the server did not know of yet stays as it is.
 */
export function takePosts(copies: readonly Post[]): Post[] {
  copies.forEach(keepUnsentComment);
  copies.forEach(noteDecoration);
  return Store.keepPosts(mergeLikeGuard(copies, ui.likeGuard));
}

/** Chats and lists draw members from their own records; a post says what its author wears today. */
function noteDecoration({ uid, anon, frame, title }: Post): void {
  const author = anon ? undefined : Store.knownUser(uid);
  if (!author) return;
  if (frame !== undefined) author.frame = frame;
  if (title !== undefined) author.title = title;
}

/**
 * The same for a page of older posts, or of one member's. The newest ones have a poll of their own, which
 * notices when an event was faster than a reply; they are left to it.
 */
export function takePage(copies: readonly Post[]): Post[] {
  const newest = new Map(Store.get().posts.map((post) => [post.id, post]));
  return copies.flatMap((copy) => newest.get(copy.id) ?? takePosts([copy]));
}
