import { Store } from '../core/document/store';
import { byId } from '../core/markup/dom';
import type { Comment, Post } from '../core/records';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';

/** The comment that a control names; members are told when it is gone. */
export function commentAt(post: Post | null, control?: HTMLElement): Comment | undefined {
  const ts = Number(control?.dataset.ts);
  const comment = post?.comments.find((one) => one.ts === ts);
  if (!comment) toast(post ? '评论不存在' : '帖子已被删除');
  return comment;
}

export function startReply(control?: HTMLElement): void {
  const comment = commentAt(Store.findPost(ui.postId), control);
  if (!comment) return;
  const { ts, uid = '', name } = comment;
  setReplyTarget({ ts, uid, name: name || '同好' });
  focusCommentField();
}

/** With a film or song playing too: the member waits for it. */
export function setReplyTarget(target: typeof ui.replyTo): void {
  ui.replyTo = target;
  render();
}

export function focusCommentField(): void {
  const field = byId('cmInput', HTMLInputElement);
  field?.focus({ preventScroll: true });
  field?.setSelectionRange(field.value.length, field.value.length);
}
