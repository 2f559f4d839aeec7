import { sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { readComment } from '../../core/readers/read-post';
import type { Comment } from '../../core/records';
import type { ServerEvents } from '../../core/server/event-stream';
import { postAudioPlaying } from '../../media/audio-state';
import { anyVideoPlaying } from '../../media/videos';
import { renderQuietly } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';
import { isOpenPost } from '../../shell/state/where';
import { showPostNews } from './feed';

export const onComment: ServerEvents['onComment'] = (postId, sent) => {
  const post = Store.findPost(postId);
  const comment = readComment(sent);
  if (!post || !comment || !saysSomething(comment)) return;

  if (!post.comments.some((one) => isSameComment(one, comment))) {
    post.comments.push(withAuthor(comment));
    post.comments.sort((a, b) => a.ts - b.ts);
    Store.save();
  }

  if (isOpenPost(postId)) {
    // It shows when they end: nobody wants their song or clip disturbed for it.
    if (!anyVideoPlaying() && !postAudioPlaying(postId)) renderQuietly();
  } else if (ui.view !== 'postDetail') {
    showPostNews(postId);
  }
};

export const onCommentDel: ServerEvents['onCommentDel'] = (postId, ts, tsList = []) => {
  const post = Store.findPost(postId);
  if (!post) return;
  const gone = new Set(tsList.length ? tsList : [ts]);
  post.comments = post.comments.filter((comment) => !gone.has(comment.ts));
  if (ui.replyTo && gone.has(ui.replyTo.ts)) ui.replyTo = null;
  Store.save();
  showPostNews(postId);
};

function saysSomething({ text, image, images }: Comment): boolean {
  return Boolean(text || image || images?.length);
}

/** One's own comment stands there already, with the time of this phone. */
const SAME_WITHIN = 15_000;

function isSameComment(one: Comment, other: Comment): boolean {
  // Whoever thanks two members writes the same words twice.
  if (one.cid && other.cid) return one.cid === other.cid;
  return (
    sameUid(one.uid, other.uid) &&
    one.text === other.text &&
    (one.replyTo ?? 0) === (other.replyTo ?? 0) &&
    Math.abs(one.ts - other.ts) < SAME_WITHIN
  );
}

function withAuthor(comment: Comment): Comment {
  const author = Store.user(comment.uid ?? '');
  return {
    ...comment,
    name: comment.name || author.name || '用户',
    avatar: comment.avatar ?? author.avatar ?? 0,
    photo: comment.photo || author.photo || '',
  };
}
