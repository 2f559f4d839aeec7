import { sameAccount } from '../core/server/connection';

/** Sends one request after another, in the order of the taps, also when one fails. */
export function inTurn<T>(before: Promise<unknown>, work: () => Promise<T>): Promise<T> {
  const isMine = sameAccount();
  return before
    .catch(() => {})
    .then(() => {
      if (!isMine()) throw new Error('in turn: the account has left');
      return work();
    });
}
