import { API } from '../core/api';
import { postsSignature } from '../core/document/merge-posts';
import { Store } from '../core/document/store';
import { sameAccount } from '../core/server/connection';
import { toast } from '../shell/frame/toast';
import { takePosts } from '../shell/members/take-posts';
import { renderQuietly } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { postsBefore } from '../shell/sync/fetch-post';
import { dropPost, leavePost } from './delete-post';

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
  const [post] = await postsBefore(open.ts + 1, 1).catch(() => []);
  if (!isMine() || !post || !Store.findPost(postId)) return;
  if (post.id !== postId) {
    // The server leads on to the one beneath: this one was deleted, or is no longer for this member.
    if (post.ts < open.ts) closePost(open.id);
    return;
  }
  // An event was faster, and the reply may not know of it.
  if (postsSignature([open]) !== before) return;
  takePosts([post]);
  if (ui.view === 'postDetail') renderQuietly();
}

function closePost(postId: string): void {
  dropPost(postId);
  if (leavePost(postId)) toast('这条帖子已删除或不存在');
}
