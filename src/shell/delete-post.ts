import { API } from '../core/api';
import { G } from '../core/app';
import type { Post } from '../core/records';
import { Store } from '../core/store';
import { openDialog } from './dialog';
import { render } from './render';
import { toast, toastError } from './toast';
import { ui } from './ui';

/** Asks, then deletes an own post: on the server first, so that nothing vanishes that still stands. */
export function askToDeletePost(postId: string): void {
  openDialog({
    title: '删除这条帖子？',
    desc: '删除后无法恢复。',
    okText: '删除',
    danger: true,
    onOk: () => void deletePost(postId),
  });
}

async function deletePost(postId: string): Promise<void> {
  try {
    if (API.isRemote()) await API.deletePost(postId);
  } catch (error) {
    toastError(error, '删除失败，请稍后重试');
    return;
  }
  G.stopAudioIfPost?.(postId);
  dropPost(postId);
  render();
  toast('帖子已删除');
}

/** Takes a post out of every list that holds a copy of it. */
export function dropPost(postId: string): void {
  const others = (post: Post): boolean => post.id !== postId;
  const stored = Store.get();
  stored.posts = stored.posts.filter(others);
  for (const member of [stored.me, ...Object.values(stored.users)]) {
    if (member.posts) member.posts = member.posts.filter(others);
  }
  if (ui.postsOlder) ui.postsOlder = ui.postsOlder.filter(others);
  if (ui.myPosts) ui.myPosts = ui.myPosts.filter(others);
  Store.save();
}
