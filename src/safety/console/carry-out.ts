import { Refusal } from '../../core/server/request';
import { openDialog } from '../../shell/frame/dialog';
import { toast, toastQuote } from '../../shell/frame/toast';
import { once } from '../../shell/page/once';
import { adminRefreshAnew } from './sync';

/** One decision at a time about one thing: its buttons rest meanwhile. `explain` says why it failed. */
export const carryOut = once(
  async (
    _isMine,
    _what: string,
    work: () => Promise<void>,
    explain: (error: unknown) => string,
  ) => {
    try {
      await work();
    } catch (error) {
      if (error instanceof Refusal) toastQuote(error.message);
      else toast(explain(error));
      // Perhaps only the answer was lost, or another operator was faster: the lists tell.
      adminRefreshAnew();
    }
  },
);

/** The words that an error brought along, if any. */
export function wordsOf(error: unknown, otherwise: string): string {
  return (error instanceof Error && error.message) || otherwise;
}

/** What came of it, to be read and put away. */
export function tell(title: string, desc: string, okText = '我知道了'): void {
  openDialog({ title, desc, okText, cancelText: '' });
}
