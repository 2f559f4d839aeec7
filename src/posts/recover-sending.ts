import { API } from '../core/api';
import { Store } from '../core/document/store';
import type { Post } from '../core/records';

const WORDS_LEFT = '上次没有发出，删除后文字会回到发帖页';
const NOTHING_LEFT = '上次没有发出，请删除后重新选择文件发布';

/**
 * Posts that had failed, or whose upload ended with the app. Their files are gone, so they can only be deleted.
 * Of a comment that was on its way the words wait in its field: nobody may take it for sent.
 */
export function recoverSendingPosts(): void {
  const { posts } = Store.get();
  for (const post of posts) {
    if (API.isRemote()) post.comments = post.comments.filter((comment) => !comment.local);
    dropDeadFiles(post);
    if (post.sendFailed) post.sendError = post.text ? WORDS_LEFT : NOTHING_LEFT;
    if (!post.sending) continue;
    Object.assign(post, {
      sending: false,
      pending: true,
      sendProgress: Math.max(1, post.sendProgress ?? 0),
      sendSpeed: 0,
      sendStage: 'interrupted',
      sendError: '上次上传被应用中断，请删除后重新选择文件发布',
    });
  }
  Store.save();
}

/** Their addresses ended with the run that gave them, and would show as broken players and pictures. */
export function dropDeadFiles(post: Post): void {
  const isDead = (address: unknown): boolean => String(address).startsWith('blob:');
  if (isDead(post.video)) post.video = '';
  if (isDead(post.audio)) post.audio = '';
  post.media = post.media.filter((entry) => !isDead(entry));
  post.live = post.live?.filter(({ video }) => !isDead(video)) ?? [];
}
