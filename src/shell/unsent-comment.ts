import type { Post } from '../core/records';
import { Store } from '../core/store';
import { ui } from './ui';

/** A new copy of a post lacks the comment that is still on its way to the server. It stays in sight. */
export function keepUnsentComment(post: Post): void {
  if (!ui.commentSending) return;
  const arrived = new Set(post.comments.map(({ cid }) => cid));
  const known = Store.findPost(post.id)?.comments ?? [];
  post.comments.push(...known.filter(({ cid, local }) => local && !arrived.has(cid)));
}
