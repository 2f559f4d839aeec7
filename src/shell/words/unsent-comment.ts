import { Store } from '../../core/document/store';
import { withoutStickers } from '../../core/markup/rich-text';
import type { Post } from '../../core/records';
import { ui } from '../state/ui';
import { forgetCommentWords } from './comment-words';

/** A new copy of a post lacks the comment that is still on its way to the server. It stays in sight. */
export function keepUnsentComment(post: Post): void {
  if (!ui.commentSending) {
    forgetArrivedWords(post);
    return;
  }
  const arrived = new Set(post.comments.map(({ cid }) => cid));
  const known = Store.findPost(post.id)?.comments ?? [];
  post.comments.push(...known.filter(({ cid, local }) => local && !arrived.has(cid)));
}

/** Only the answer to a comment was lost: it stands, and its words need not wait in the field. */
function forgetArrivedWords({ id, comments }: Post): void {
  const lost = ui.commentLost[id];
  // With pictures or stickers it is clearer to let the member look and send again; it still stands once.
  if (!lost || lost.hasPicks) return;
  const arrived = comments.find(({ cid, local }) => cid === lost.cid && !local);
  if (!arrived) return;
  delete ui.commentLost[id];
  forgetCommentWords(id, withoutStickers(arrived.text));
}

/** What was chosen for the lost comment waits no more. Once that stands, the same again is another comment. */
export function giveUpPicks(postId: string | null = null): void {
  const post = Store.findPost(postId);
  const lost = post && ui.commentLost[post.id];
  if (!lost) return;
  lost.hasPicks = false;
  forgetArrivedWords(post);
}
