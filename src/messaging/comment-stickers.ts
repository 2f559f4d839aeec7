import { canAddSticker } from '../posts/comment-draft';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';

/** Puts a sticker beside the comment that is being written. */
export function commentAddSticker(url: string, name: string, animated: boolean): void {
  if (!canAddSticker()) {
    toast('一条评论最多带 3 个表情');
    return;
  }
  ui.commentStickers = [...ui.commentStickers, { url, name: name || '表情', animated }];
  render();
  toast('已放入待发送表情，点发送即可');
}

/** Writes into a plain field as if it had been typed. */
export function insertText(field: HTMLElement | null, text: string): void {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return;
  field.focus({ preventScroll: true });
  const start = field.selectionStart ?? field.value.length;
  field.setRangeText(text, start, field.selectionEnd ?? start, 'end');
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}
