import { Store } from '../core/store';

/** By account and place. */
const unsent = new Map<string, string>();

function keyOf(place: string): string {
  return `${Store.get().me.uid} ${place}`;
}

/** What was written there last and did not get through. It belongs into the field at the next try. */
export function unsentWords(place: string): string {
  return unsent.get(keyOf(place)) ?? '';
}

/** Keeps the words when their request fails: the dialog that they were written in has closed by then. */
export async function sendWords<T>(place: string, words: string, request: Promise<T>): Promise<T> {
  const key = keyOf(place);
  try {
    const reply = await request;
    unsent.delete(key);
    return reply;
  } catch (error) {
    unsent.set(key, words);
    throw error;
  }
}
