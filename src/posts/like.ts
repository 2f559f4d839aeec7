import { API } from '../core/api';
import { idMap } from '../core/id-map';
import { number, record } from '../core/read';
import { Store } from '../core/store';
import { belongings } from '../shell/leave-account';
import { toastError } from '../shell/toast';
import { ui } from '../shell/ui';
import { isLiked } from './post-state';
import { repaintPost } from './repaint-post';

const POP = 380;

interface Like {
  liked: boolean;
  likes: number;
}

/** By post, while taps are unanswered: what the server holds. A heart that it refuses goes back to this. */
const held = new Map<string, Like>();
belongings.push(() => held.clear());

/**
 * Likes a post or takes the like back. It shows at once; the server is told what the heart says now, not
 * to turn it over, so that a tap can never mean the opposite. Only the answer to the last tap counts.
 */
export async function toggleLike(postId: string, heart?: HTMLElement): Promise<void> {
  const before = seenOn(heart) ?? storedFor(postId);
  const liked = !before.liked;
  const after = { liked, likes: Math.max(0, before.likes + (liked ? 1 : -1)) };
  ui.likeGuard = idMap({ ...ui.likeGuard, [postId]: { liked, at: Date.now() } });
  show(postId, after);
  if (liked) pop(postId);
  if (!API.isRemote()) return;

  const tap = (ui.likeSeq?.[postId] ?? 0) + 1;
  ui.likeSeq = idMap({ ...ui.likeSeq, [postId]: tap });
  const { token } = API;
  if (!held.has(postId)) held.set(postId, before);
  let trouble: unknown;
  try {
    const reply = readLike(await API.likePost(postId, liked), after);
    if (held.has(postId)) held.set(postId, reply);
  } catch (error) {
    trouble = error;
  }
  if (API.token !== token || ui.likeSeq?.[postId] !== tap) return;
  const settled = held.get(postId) ?? before;
  held.delete(postId);
  if (ui.likeGuard?.[postId]) {
    ui.likeGuard[postId] = { liked: settled.liked, at: Date.now() };
  }
  show(postId, settled);
  if (trouble) toastError(trouble, '操作失败，请稍后重试');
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
