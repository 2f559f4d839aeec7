import { record, text } from '../../core/base/read';
import { readStored, removeKey, writeStored } from '../../core/base/storage';
import { Store } from '../../core/document/store';
import { setWords, storeWords, wordsIn } from './words';

/** Each kind of words once had a store of its own. Whoever gets the new version finds them again. */
export function moveFormerWords(): void {
  const { uid } = Store.get().me;
  const owner = uid || 'me';
  const { chats, comments, lost } = record(readStored(`qnl.unfinished.${owner}`));
  const found = [
    ...Object.entries(record(chats)).map(([chatId, words]) => [`chat|${chatId}`, words] as const),
    ...Object.entries(record(comments)),
    ...Object.entries(record(readStored(`qnl.mental.words.${owner}`))),
    ['capsule', readStored(`qnl.capsuleDraft.${owner}`)] as const,
    ...formerAppeals(owner),
    ...takeUnsent(`${uid} `),
  ].filter(([place, words]) => text(words) && wordsIn(place) === undefined);
  if (!found.length) return;
  for (const [place, words] of found) setWords(place, text(words));
  storeWords();
  writeStored(`qnl.unfinished.${owner}`, { lost });
  for (const key of ['qnl.mental.words', 'qnl.capsuleDraft', 'qnl.appeals'] as const) {
    removeKey(`${key}.${owner}`);
  }
}

function formerAppeals(owner: string): (readonly [string, unknown])[] {
  return Object.entries(record(readStored(`qnl.appeals.${owner}`))).flatMap(([kind, draft]) =>
    Object.entries(record(draft)).map(([field, words]) => [`appeal ${kind} ${field}`, words]),
  );
}

/** All accounts of the phone had one store for what could not be sent. */
function takeUnsent(own: string): (readonly [string, unknown])[] {
  const all = Object.entries(record(readStored('qnl.unsent')));
  const others = all.filter(([key]) => !key.startsWith(own));
  if (others.length === all.length) return [];
  if (others.length) writeStored('qnl.unsent', Object.fromEntries(others));
  else removeKey('qnl.unsent');
  return all
    .filter(([key]) => key.startsWith(own))
    .map(([key, words]) => [key.slice(own.length), words]);
}
