import type { Comment } from '../core/records';

/** A comment with everything that was answered below it, in the order of time. */
export interface Thread {
  first: Comment;
  replies: Comment[];
}

/** Replies name what they answer by its time. */
export type CommentsByTime = ReadonlyMap<number, Comment>;

export function commentsByTime(comments: readonly Comment[]): CommentsByTime {
  return new Map(comments.filter(({ ts }) => ts).map((comment) => [comment.ts, comment]));
}

/** Also ends chains that lead back to where they began. */
const FARTHEST = 10;

/**
 * All replies of a thread stand side by side, whomever they answer. What answers a comment that is gone, or
 * one too far down, begins a thread of its own: every comment is shown once.
 */
export function threadsOf(comments: readonly Comment[], byTime: CommentsByTime): Thread[] {
  const parentOf = ({ ts, replyTo }: Comment) =>
    replyTo && replyTo !== ts ? byTime.get(replyTo) : undefined;
  const beginningOf = (comment: Comment): Comment => {
    let at = comment;
    for (let steps = 0; steps < FARTHEST; steps++) at = parentOf(at) ?? at;
    return at;
  };

  const isFirst = (comment: Comment): boolean => {
    const beginning = beginningOf(comment);
    return beginning === comment || beginningOf(beginning) !== beginning;
  };

  const inOrder = comments.filter(({ ts }) => ts).sort((a, b) => a.ts - b.ts);
  const threads = new Map(
    inOrder.filter(isFirst).map((first): [Comment, Thread] => [first, { first, replies: [] }]),
  );
  for (const comment of inOrder) {
    if (!threads.has(comment)) threads.get(beginningOf(comment))?.replies.push(comment);
  }
  return [...threads.values()];
}

/** The times of a comment and of all that was answered below it. */
export function withAnswers(comments: readonly Comment[], ts: number): Set<number> {
  const times = new Set([ts]);
  for (let before = 0; before < times.size; ) {
    before = times.size;
    for (const one of comments) if (one.replyTo && times.has(one.replyTo)) times.add(one.ts);
  }
  return times;
}
