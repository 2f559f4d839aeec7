import { html, type Markup } from '../core/html';
import type { Post } from '../core/records';
import { longList } from '../shell/long-list';
import { commentRowHTML } from './comment-row';
import { commentsByTime, threadsOf } from './comment-threads';

/** All comments of a post. A repaint writes only the threads that have changed. */
export function commentList(post: Post): Markup {
  if (!post.comments.length) return html`<div class="cm-empty">还没有评论，来说两句吧</div>`;
  const byTime = commentsByTime(post.comments);
  const threads = threadsOf(post.comments, byTime);
  const row = (comment: Post['comments'][number]) =>
    commentRowHTML(post, comment, byTime.get(comment.replyTo ?? 0));
  return html`
    <div class="cm-list" data-list="comments">${longList(
      'comments',
      threads,
      ({ first }) => String(first.ts),
      ({ first, replies }) => html`
        <div class="cm-thread">
          ${row(first)}
          ${replies.length > 0 && html`<div class="cm-children">${replies.map(row)}</div>`}
        </div>`,
      104,
    )}</div>`;
}
