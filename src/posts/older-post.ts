import { API } from '../core/api';
import { listOf } from '../core/base/read';
import { postsSignature } from '../core/document/merge-posts';
import { Store } from '../core/document/store';
import { readPost } from '../core/readers/read-post';
import { sameAccount } from '../core/server/connection';
import { takePosts } from '../shell/members/take-posts';
import { renderQuietly } from '../shell/page/render';
import { ui } from '../shell/state/ui';

/**
 * The newest posts are asked for all the time. Of an older one that is open only events would tell, which
 * a phone misses while it sleeps.
 */
export async function refreshOlderPost(): Promise<void> {
  const { postId } = ui;
  const open = ui.view === 'postDetail' ? Store.findPost(postId) : null;
  if (!open || !API.isRemote() || Store.get().posts.includes(open)) return;
  const isMine = sameAccount();
  const before = postsSignature([open]);
  const asked = API.posts({ silent: true, before: open.ts + 1, limit: 1 });
  const [post] = listOf(await asked.catch(() => null), readPost);
  if (!isMine() || !Store.findPost(postId) || post?.id !== postId) return;
  // An event was faster, and the reply may not know of it.
  if (postsSignature([open]) !== before) return;
  takePosts([post]);
  if (ui.view === 'postDetail') renderQuietly();
}
