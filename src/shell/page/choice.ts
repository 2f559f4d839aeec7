import { API } from '../../core/api';
import { toastError } from '../frame/toast';
import { belongings } from '../state/belongings';

interface ChoiceOptions<T> {
  /** What the screen says now. `of` tells several of one kind apart, such as the hearts of posts. */
  read(of: string): T;
  /** Writes it into the records and onto the screen. */
  show(value: T, of: string): void;
  /** Tells the server what was chosen, not to turn it over. It may answer what it holds now. */
  send(value: T, of: string): Promise<T | undefined>;
  otherwise: string;
}

/**
 * A choice that shows at once. Only the answer to the last tap counts, however fast they come; what the
 * server refuses goes back to what it holds.
 */
export function choice<T>({
  read,
  show,
  send,
  otherwise,
}: ChoiceOptions<T>): (value: T, of?: string) => Promise<void> {
  /** Until the last tap is answered: how many there were, and what the server holds. */
  let unanswered = new Map<string, { taps: number; held: T }>();
  belongings.push(() => {
    unanswered = new Map();
  });

  return async (value, of = '') => {
    const before = read(of);
    show(value, of);
    if (!API.isRemote()) return;
    const account = unanswered;
    const one = account.get(of) ?? { taps: 0, held: before };
    account.set(of, one);
    const tap = ++one.taps;
    let trouble: unknown;
    try {
      one.held = (await send(value, of)) ?? value;
    } catch (error) {
      trouble = error;
    }
    if (unanswered !== account || one.taps !== tap) return;
    account.delete(of);
    show(one.held, of);
    if (trouble) toastError(trouble, otherwise);
  };
}
