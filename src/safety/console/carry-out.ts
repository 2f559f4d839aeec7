import { refusalOf } from '../../core/request';
import { openDialog } from '../../shell/dialog';
import { render } from '../../shell/render';
import { toast, toastQuote } from '../../shell/toast';
import { isShutOut, Refusal } from './requests';
import { adminRefreshAnew } from './sync';

/** What is being decided about, until the server has answered. */
const underway = new Set<string>();

export function isUnderway(what: string): boolean {
  return underway.has(what);
}

/** One decision at a time about one thing. `explain` says why it failed. */
export async function carryOut(
  what: string,
  work: () => Promise<void>,
  explain: (error: unknown) => string,
): Promise<void> {
  if (underway.has(what)) return;
  underway.add(what);
  render();
  try {
    await work();
  } catch (error) {
    if (error instanceof Refusal) toastQuote(error.message);
    else toast(explain(error));
    // Perhaps only the answer was lost, or the password holds no longer: the overview tells.
    if (!(error instanceof Refusal) && (!refusalOf(error).status || isShutOut(error))) {
      adminRefreshAnew();
    }
  } finally {
    underway.delete(what);
    render();
  }
}

/** The words that an error brought along, if any. */
export function wordsOf(error: unknown, otherwise: string): string {
  return (error instanceof Error && error.message) || otherwise;
}

/** What came of it, to be read and put away. */
export function tell(title: string, desc: string, okText = '我知道了'): void {
  openDialog({ title, desc, okText, cancelText: '' });
}
