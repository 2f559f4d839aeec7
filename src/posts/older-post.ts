import { API } from '../core/api';
import { mergeLikeGuard, postsSignature } from '../core/merge-posts';
import { listOf } from '../core/read';
import { readPost } from '../core/read-post';
import { Store } from '../core/store';
import { render } from '../shell/render';
import { ui } from '../shell/ui';
import { keepUnsentComment } from '../shell/unsent-comment';

/**
 * The newest posts are asked for all the time. Of an older one that is open only events would tell, which
 * a phone misses while it sleeps.
 */
export async function refreshOlderPost(): Promise<void> {
  const { postId } = ui;
  const open = ui.view === 'postDetail' ? Store.findPost(postId) : null;
  if (!open || !API.isRemote() || Store.get().posts.includes(open)) return;
  const { token } = API;
  const before = postsSignature([open]);
  const asked = API.posts({ silent: true, before: open.ts + 1, limit: 1 });
  const [post] = listOf(await asked.catch(() => null), readPost);
  // A pull may have replaced the record.
  const held = Store.findPost(postId);
  if (API.token !== token || !held || post?.id !== held.id) return;
  // An event was faster, and the reply may not know of it.
  if (postsSignature([held]) !== before) return;
  keepUnsentComment(post);
  mergeLikeGuard([post], ui.likeGuard);
  Object.assign(held, post);
  if (ui.view === 'postDetail') render();
}
