import { byId } from '../core/dom';
import { pageKey } from './page-key';
import { ui } from './ui';

/**
 * Whoever looks at a member's profile in the middle of a comment finds their words again, as they find the
 * pictures and stickers that go with them. By page.
 */
export function keepCommentWords(page: string): void {
  const field = byId('cmInput', HTMLInputElement);
  if (field) ui.commentWords = { ...ui.commentWords, [page]: field.value };
}

export function bringCommentWords(): void {
  const field = byId('cmInput', HTMLInputElement);
  if (field) field.value = ui.commentWords?.[pageKey()] ?? '';
}

/** They have been sent, from this page or after it was left. */
export function forgetCommentWords(postId: string, words: string): void {
  const field = ui.postId === postId && byId('cmInput', HTMLInputElement);
  if (field && field.value.trim() === words) field.value = '';
  const page = pageKey({ ...ui, view: 'postDetail', postId });
  if (ui.commentWords?.[page]?.trim() === words) delete ui.commentWords[page];
}
