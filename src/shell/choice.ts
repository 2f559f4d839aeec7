import { API } from '../core/api';
import { belongings } from './leave-account';
import { toastError } from './toast';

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
  /** What the server holds, while taps are unanswered. */
  const held = new Map<string, T>();
  const taps = new Map<string, number>();
  belongings.push(() => held.clear());

  return async (value, of = '') => {
    const before = read(of);
    show(value, of);
    if (!API.isRemote()) return;
    const tap = (taps.get(of) ?? 0) + 1;
    taps.set(of, tap);
    if (!held.has(of)) held.set(of, before);
    const { token } = API;
    let trouble: unknown;
    try {
      const answer = await send(value, of);
      if (held.has(of)) held.set(of, answer ?? value);
    } catch (error) {
      trouble = error;
    }
    if (API.token !== token || taps.get(of) !== tap) return;
    const settled = held.get(of) ?? before;
    held.delete(of);
    show(settled, of);
    if (trouble) toastError(trouble, otherwise);
  };
}
