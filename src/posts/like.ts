import { API } from '../core/api';
import { number, record } from '../core/base/read';
import { Store } from '../core/document/store';
import { choice } from '../shell/page/choice';
import { ui } from '../shell/state/ui';
import { isLiked } from './post-state';
import { repaintPost } from './repaint-post';

const POP = 380;

interface Like {
  liked: boolean;
  likes: number;
}

const choose = choice<Like>({
  read: storedFor,
  show(like, postId) {
    ui.likeGuard = { ...ui.likeGuard, [postId]: { liked: like.liked, at: Date.now() } };
    show(postId, like);
  },
  send: async (like, postId) => readLike(await API.likePost(postId, like.liked), like),
  otherwise: '操作失败，请稍后重试',
});

/**
 * Likes a post or takes the like back. The server is told what the heart says now, not to turn it over, so
 * that a tap can never mean the opposite.
 */
export function toggleLike(postId: string, heart?: HTMLElement): void {
  const before = seenOn(heart) ?? storedFor(postId);
  const liked = !before.liked;
  void choose({ liked, likes: Math.max(0, before.likes + (liked ? 1 : -1)) }, postId);
  if (liked) pop(postId);
}

function readLike(reply: unknown, sent: Like): Like {
  const { liked, likes } = record(reply);
  return {
    liked: typeof liked === 'boolean' ? liked : sent.liked,
    likes: number(likes, sent.likes),
  };
}

/** What the member sees counts: a page with a film that plays may lag behind the record. */
function seenOn(heart: HTMLElement | undefined): Like | null {
  if (heart?.dataset.act !== 'like') return null;
  return {
    liked: heart.classList.contains('on'),
    likes: number(heart.querySelector('span')?.textContent),
  };
}

function storedFor(postId: string): Like {
  const post = Store.findPost(postId);
  return post ? { liked: isLiked(post), likes: post.likes } : { liked: false, likes: 0 };
}

function show(postId: string, { liked, likes }: Like): void {
  Store.setLike(postId, liked, likes);
  const post = Store.findPost(postId);
  if (post?.likeUnread) post.likeUnread = 0;
  repaintPost(postId);
}

function pop(postId: string): void {
  const heart = document.querySelector(`[data-act="like"][data-id="${CSS.escape(postId)}"]`);
  if (!(heart instanceof HTMLElement)) return;
  heart.classList.remove('like-pop');
  // Only a new layout lets the same animation start over.
  void heart.offsetWidth;
  heart.classList.add('like-pop');
  setTimeout(() => heart.classList.remove('like-pop'), POP);
}
