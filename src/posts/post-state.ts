import { sameUid } from '../core/base/identity';
import { dateKey, serverDayKey } from '../core/base/time';
import { Store } from '../core/document/store';
import type { Comment, Post } from '../core/records';

export function isMine(post: Post): boolean {
  return isBy(post, 'me');
}

/** Whether the member wrote the post, even if it hides its author from everybody else. */
export function isBy({ realUid, uid }: Post, member: string): boolean {
  return sameUid(realUid || uid, member);
}

export function isAnonymous({ anon, uid }: Post): boolean {
  return Boolean(anon) || uid === 'anon';
}

/** How the author of an anonymous post is seen, there and in its comments. */
export const MASK = { name: '匿名同好', avatar: 7, photo: '', v: false };

/** What the account writes below its own anonymous post. Its author sees the mask, too, or would believe it gone. */
export function isMasked(post: Post, { uid }: Pick<Comment, 'uid'>): boolean {
  return isAnonymous(post) && isMine(post) && sameUid(uid, 'me');
}

export function isLiked({ liked, likedBy = [] }: Post): boolean {
  return liked || likedBy.some((uid) => sameUid(uid, 'me'));
}

export function isFlowered({ floweredByMe, tippedByMe }: Post): boolean {
  return Boolean(floweredByMe || tippedByMe);
}

/** What stands in the way of the public; a post under review is seen by its author alone. */
export type PostStage = 'sending' | 'failed' | 'reviewing' | 'published';

export function stageOf({ sending, sendError, reviewStatus }: Post): PostStage {
  if (sending) return 'sending';
  if (sendError) return 'failed';
  return reviewStatus === 'pending' ? 'reviewing' : 'published';
}

/** Written on the author's birthday. The server marks such posts of others, but no anonymous ones. */
export function isBirthdayPost(post: Post): boolean {
  if (isAnonymous(post)) return false;
  if (post.birthdayToday) return true;
  const { birthdayToday, serverDay } = Store.get().me;
  if (!birthdayToday || !post.ts || !isMine(post)) return false;
  return serverDay ? serverDayKey(post.ts) === serverDay : dateKey(post.ts) === dateKey();
}
