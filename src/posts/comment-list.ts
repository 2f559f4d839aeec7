import { html, type Markup } from '../core/markup/html';
import type { Comment, Post } from '../core/records';
import { longList } from '../shell/page/long-list';
import { commentRowHTML } from './comment-row';
import { commentsByTime, threadsOf } from './comment-threads';

/**
 * Each comment is an item of its own, or one thread without end would be drawn whole. Items that became others
 * once there are many would take the place of whoever reads.
 */
interface Part {
  comment: Comment;
  /** Whether it goes on with the thread above, and whether that ends with it. */
  isReply: boolean;
  isLast: boolean;
}

function classOf({ isReply, isLast }: Part): string {
  return `cm-thread${isReply ? ' goes-on' : ''}${isLast ? '' : ' goes-down'}`;
}

/** All comments of a post. A repaint writes only those that have changed. */
export function commentList(post: Post): Markup {
  if (!post.comments.length) return html`<div class="cm-empty">还没有评论，来说两句吧</div>`;
  const byTime = commentsByTime(post.comments);
  const parts = threadsOf(post.comments, byTime).flatMap(({ first, replies }) =>
    [first, ...replies].map(
      (comment, i): Part => ({ comment, isReply: i > 0, isLast: i === replies.length }),
    ),
  );
  return html`
    <div class="cm-list" data-list="comments">${longList(
      'comments',
      parts,
      ({ comment }) => String(comment.ts),
      (part) => {
        const { comment, isReply } = part;
        const row = commentRowHTML(post, comment, byTime.get(comment.replyTo ?? 0));
        return html`
          <div class="${classOf(part)}">${isReply ? html`<div class="cm-children">${row}</div>` : row}</div>`;
      },
      104,
    )}</div>`;
}
