import { Store } from '../core/document/store';
import { html } from '../core/markup/html';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';

/** Who gave a post how many flowers. */
export function openFlowerGivers(postId: string): void {
  const post = Store.findPost(postId);
  const givers = (post?.flowerUsers ?? []).map(({ name, amount }) => ({
    name: name || '同好',
    amount: Math.max(1, amount),
  }));
  if (!post || !givers.length) {
    toast(post ? '还没有人给这条帖子送花' : '这条帖子不存在或已被删除');
    return;
  }
  const given = givers.reduce((sum, giver) => sum + giver.amount, 0);
  openDialog({
    title: `送花明细 · 共 ${Math.max(given, post.flowers ?? 0)} 朵`,
    html: html`
      <ul class="givers-list">${givers.map(({ name, amount }) => html`<li><span>${name}</span><b>${amount} 朵</b></li>`)}</ul>`,
    okText: '关闭',
    cancelText: '',
  });
}
