import { Store } from '../core/store';

/** Posts whose upload ended with the app. Their files are gone, so they can only be deleted. */
export function recoverSendingPosts(): void {
  const cutOff = Store.get().posts.filter((post) => post.sending);
  for (const post of cutOff) {
    Object.assign(post, {
      sending: false,
      pending: true,
      sendProgress: Math.max(1, post.sendProgress ?? 0),
      sendSpeed: 0,
      sendStage: 'interrupted',
      sendError: '上次上传被应用中断，请删除后重新选择文件发布',
    });
  }
  if (cutOff.length) Store.save();
}
