import { sameUid } from '../core/identity';
import type { Post } from '../core/records';
import { Store } from '../core/store';
import { dateKey, serverDayKey } from '../core/time';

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

/** Written on the author's birthday. The server marks such posts of others. */
export function isBirthdayPost(post: Post): boolean {
  if (post.birthdayToday) return true;
  const { birthdayToday, serverDay } = Store.get().me;
  if (!birthdayToday || !post.ts || !isMine(post)) return false;
  return serverDay ? serverDayKey(post.ts) === serverDay : dateKey(post.ts) === dateKey();
}
