import { html, type Markup } from '../core/html';
import type { Post } from '../core/records';
import { longList } from '../shell/long-list';
import { commentRowHTML } from './comment-row';
import { commentsByTime, type Thread, threadsOf } from './comment-threads';

/** Below a post with more comments each is an item of its own, or one thread without end would be drawn whole. */
const FEW = 120;

/** A thread, or one comment of it; those after its first go on with it. */
interface Part extends Thread {
  goesOn?: true;
}

function partsOf(threads: readonly Thread[], comments: number): readonly Part[] {
  if (comments <= FEW) return threads;
  return threads.flatMap(({ first, replies }) => [
    { first, replies: [] },
    ...replies.map((reply): Part => ({ first: reply, replies: [], goesOn: true })),
  ]);
}

/** All comments of a post. A repaint writes only the threads that have changed. */
export function commentList(post: Post): Markup {
  if (!post.comments.length) return html`<div class="cm-empty">还没有评论，来说两句吧</div>`;
  const byTime = commentsByTime(post.comments);
  const parts = partsOf(threadsOf(post.comments, byTime), post.comments.length);
  const row = (comment: Post['comments'][number]) =>
    commentRowHTML(post, comment, byTime.get(comment.replyTo ?? 0));
  return html`
    <div class="cm-list" data-list="comments">${longList(
      'comments',
      parts,
      ({ first }) => String(first.ts),
      ({ first, replies, goesOn }) => html`
        <div class="${goesOn ? 'cm-thread goes-on' : 'cm-thread'}">
          ${goesOn ? html`<div class="cm-children">${row(first)}</div>` : row(first)}
          ${replies.length > 0 && html`<div class="cm-children">${replies.map(row)}</div>`}
        </div>`,
      104,
    )}</div>`;
}
