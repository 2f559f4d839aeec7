import { record, text } from '../core/read';
import { readStored, removeKey, writeStored } from '../core/storage';
import { Store } from '../core/store';

const KEY = 'qnl.unsent';

/** By account and place. The phone may end the app before there is a network again. */
function unsent(): Map<string, string> {
  const stored = record(readStored(KEY));
  return new Map(Object.entries(stored).map(([key, words]) => [key, text(words)]));
}

function keep(words: ReadonlyMap<string, string>): void {
  if (words.size) writeStored(KEY, Object.fromEntries(words));
  else removeKey(KEY);
}

function keyOf(place: string): string {
  return `${Store.get().me.uid} ${place}`;
}

/** What was written there last and did not get through. It belongs into the field at the next try. */
export function unsentWords(place: string): string {
  return unsent().get(keyOf(place)) ?? '';
}

export function keepWords(place: string, words: string): void {
  keep(unsent().set(keyOf(place), words));
}

/** Keeps the words when their request fails: the dialog that they were written in may have closed by then. */
export async function sendWords<T>(place: string, words: string, request: Promise<T>): Promise<T> {
  const key = keyOf(place);
  try {
    const reply = await request;
    const others = unsent();
    if (others.delete(key)) keep(others);
    return reply;
  } catch (error) {
    keepWords(place, words);
    throw error;
  }
}
