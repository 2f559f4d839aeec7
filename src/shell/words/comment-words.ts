import { pageKey } from '../state/page-key';
import { ui } from '../state/ui';
import { pageField } from './page-field';

const isField = (field: HTMLElement): field is HTMLInputElement =>
  field instanceof HTMLInputElement;

/** Where comments are written, below the post. */
export const commentField = pageField({
  id: 'cmInput',
  read: (field) => (isField(field) ? field.value : ''),
  write(field, words) {
    if (isField(field)) field.value = words;
  },
});

export function forgetCommentWords(postId: string, words: string): void {
  commentField.takeOut(pageKey({ ...ui, view: 'postDetail', postId }), words);
}
