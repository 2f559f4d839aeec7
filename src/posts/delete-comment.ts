import { API } from '../core/api';
import { listOf, number, record } from '../core/base/read';
import { Store } from '../core/document/store';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { once } from '../shell/page/once';
import { ui } from '../shell/state/ui';
import { withAnswers } from './comment-threads';

/** Asks, then deletes a comment with everything that answers it. */
export function askToDeleteComment(postId: string, ts: number): void {
  if (!Store.findPost(postId)) return;
  openDialog({
    title: '删除评论',
    desc: '删除后不可恢复。如果这是主评论，它下面的所有回复也会一起删除。确定删除吗？',
    okText: '删除',
    danger: true,
    onOk: () => void deleteComment(postId, ts),
  });
}

const deleteComment = once(async (isMine, postId: string, ts: number) => {
  if (!API.isRemote()) {
    takeOut(postId, withAnswers(Store.findPost(postId)?.comments ?? [], ts));
    return;
  }
  const reply = record(await API.deleteComment(postId, ts));
  const removed = listOf(reply.removed, (one) => number(one) || null);
  if (isMine()) takeOut(postId, new Set(removed.length ? removed : [ts]));
}, '删除失败，请稍后重试');

function takeOut(postId: string, times: ReadonlySet<number>): void {
  const post = Store.findPost(postId);
  if (post) post.comments = post.comments.filter(({ ts }) => !times.has(ts));
  if (ui.replyTo && times.has(ui.replyTo.ts)) ui.replyTo = null;
  Store.save();
  toast(times.size > 1 ? `评论及 ${times.size - 1} 条回复已删除` : '评论已删除');
}
