import { API } from '../core/api';
import { G } from '../core/base/app';
import { Store } from '../core/document/store';
import { stopAudioIfPost } from '../media/post-audio';
import { openDialog } from '../shell/frame/dialog';
import { toast, toastError } from '../shell/frame/toast';
import { goBack } from '../shell/page/navigate';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { isOpenPost } from '../shell/state/where';

/** Asks, then deletes an own post: on the server first, so that nothing vanishes that still stands. */
export function askToDeletePost(postId: string): void {
  const post = Store.findPost(postId);
  if (post?.pending && (post.sending || post.sendError)) {
    // The server does not know of it, and its words are not lost.
    G.handleAction?.('cancel-upload', postId);
    return;
  }
  openDialog({
    title: '删除这条帖子？',
    desc: '删除后无法恢复。',
    okText: '删除',
    danger: true,
    onOk: () => void deletePost(postId),
  });
}

/** The server tells all phones of a deletion, also the one that has asked for it. */
export const deletedHere = new Set<string>();

async function deletePost(postId: string): Promise<void> {
  // Until a slow server has answered the post stands there, and may be deleted again.
  if (deletedHere.has(postId)) return;
  deletedHere.add(postId);
  try {
    if (API.isRemote()) await API.deletePost(postId);
  } catch (error) {
    deletedHere.delete(postId);
    toastError(error, '删除失败，请稍后重试');
    return;
  }
  stopAudioIfPost(postId);
  dropPost(postId);
  if (!leavePost(postId)) render();
  toast('帖子已删除');
}

/** Whoever has the post open goes back to where they came from. False when it is not open. */
export function leavePost(postId: string): boolean {
  const isOpen = isOpenPost(postId);
  if (isOpen) goBack();
  return isOpen;
}

/** Takes a post out of every list. */
export function dropPost(postId: string): void {
  const { posts, users, me } = Store.get();
  const ofMembers = Object.values(users).map((user) => user.posts);
  for (const list of [posts, ui.postsOlder, ui.myPosts, me.posts, ...ofMembers]) {
    const at = list?.findIndex(({ id }) => id === postId) ?? -1;
    if (at >= 0) list?.splice(at, 1);
  }
  Store.forgetPost(postId);
  Store.save();
}
