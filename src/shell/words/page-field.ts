import { byId } from '../../core/markup/dom';
import { belongings } from '../state/belongings';
import { pageKey } from '../state/page-key';
import { dropWords, forgetSent, setWords, wordsIn } from './words';

interface FieldOptions {
  id: string;
  read(field: HTMLElement): string;
  write(field: HTMLElement, words: string): void;
}

/**
 * The field of a page in which members write to others. Whoever looks at something else in the middle of a
 * sentence finds it again: the page's name is the place of its words.
 */
export function pageField({ id, read, write }: FieldOptions) {
  // The page may still stand when its member has left: nothing of it is kept any more.
  let isOwn = false;
  belongings.push(() => {
    isOwn = false;
  });
  const fieldOf = (page: string) => (page === pageKey() ? byId(id) : null);

  return {
    keep(page: string): void {
      const field = byId(id);
      const words = field && isOwn ? read(field) : undefined;
      if (words) setWords(page, words);
      else if (words === '') dropWords(page);
    },
    /** Focus and caret stay away: they would bring the keyboard up over a page that was opened to be read. */
    painted(isNew: boolean): void {
      isOwn = true;
      const field = byId(id);
      const words = wordsIn(pageKey()) ?? '';
      if (isNew && field && read(field) !== words) write(field, words);
    },
    /** They have been sent, from this page or after it was left. */
    takeOut(page: string, sent: string): void {
      const field = fieldOf(page);
      if (field && read(field).trim() === sent) write(field, '');
      forgetSent(page, sent);
    },
    /** What could not be sent returns, unless the next words are being written there. True in a field in sight. */
    giveBack(page: string, sent: string): boolean {
      const field = fieldOf(page);
      if (field ? read(field) : wordsIn(page)) return false;
      if (field) write(field, sent);
      else setWords(page, sent);
      return field !== null;
    },
  };
}
