import { API } from '../core/api';

/** Sends one request after another, in the order of the taps, also when one fails. */
export function inTurn<T>(before: Promise<unknown>, work: () => Promise<T>): Promise<T> {
  const { token } = API;
  return before
    .catch(() => {})
    .then(() => {
      if (API.token !== token) throw new Error('in turn: the account has left');
      return work();
    });
}
