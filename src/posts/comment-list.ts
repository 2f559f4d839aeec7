import { html, type Markup } from '../core/markup/html';
import type { Comment, Post } from '../core/records';
import { longList } from '../shell/page/long-list';
import { commentRowHTML } from './comment-row';
import { commentsByTime, type Thread, threadsOf } from './comment-threads';

/** A thread, or one comment of it. */
interface Part extends Thread {
  /** It goes on with the thread above, or the next part does with it. */
  goesOn?: boolean;
  goesDown?: boolean;
}

/** Of so many comments each is an item of its own, or one thread without end would be drawn whole. */
const MANY = 120;
/** Decided when a post first comes up: items that became others later would take the place of whoever reads. */
const areSplit = new WeakMap<Post, boolean>();

function split({ first, replies }: Thread): Part[] {
  return [first, ...replies].map((one, i) => {
    return { first: one, replies: [], goesOn: i > 0, goesDown: i < replies.length };
  });
}

/** All comments of a post. A repaint writes only those that have changed. */
export function commentList(post: Post): Markup {
  if (!areSplit.has(post)) areSplit.set(post, post.comments.length > MANY);
  if (!post.comments.length) return html`<div class="cm-empty">还没有评论，来说两句吧</div>`;
  const byTime = commentsByTime(post.comments);
  const threads = threadsOf(post.comments, byTime);
  const parts: Part[] = areSplit.get(post) ? threads.flatMap(split) : threads;
  const row = (one: Comment) => commentRowHTML(post, one, byTime.get(one.replyTo ?? 0));
  const below = (replies: readonly Comment[]) =>
    replies.length > 0 && html`<div class="cm-children">${replies.map(row)}</div>`;
  return html`
    <div class="cm-list" data-list="comments">${longList(
      'comments',
      parts,
      ({ first }) => String(first.ts),
      ({ first, replies, goesOn, goesDown }) => html`
        <div class="cm-thread${goesOn && ' goes-on'}${goesDown && ' goes-down'}">
          ${goesOn ? below([first]) : row(first)}${below(replies)}
        </div>`,
      104,
    )}</div>`;
}
