import { belongings } from '../state/belongings';
import { renderSoon } from './render';

type List = 'chats' | 'posts';

/** Whose last request has failed. A page that has nothing of them to show says so. */
const failed = new Set<List>();
belongings.push(() => failed.clear());

export function hasFailed(list: List): boolean {
  return failed.has(list);
}

/** Passes the request on, and remembers how it ended. */
export async function watchList<T>(list: List, request: Promise<T>): Promise<T> {
  try {
    const reply = await request;
    failed.delete(list);
    return reply;
  } catch (error) {
    if (!failed.has(list)) renderSoon();
    failed.add(list);
    throw error;
  }
}

/** The member asks again, and sees at once that something is coming. */
export function forgetFailures(): void {
  failed.clear();
}

/** Their name for `failedHTML`: chats and posts are asked for together. */
export const LISTS = 'lists';
