import { idMap } from '../core/id-map';
import { record, text } from '../core/read';
import { readStored, removeKey, writeStored } from '../core/storage';
import { belongings } from './leave-account';
import { keepFields } from './render';
import { ui } from './ui';

const KEY = 'qnl.unfinished';

/**
 * The phone may end a page that nobody sees. What its member was writing in chats and under posts waits
 * for the next start.
 */
export function storeWords(): void {
  keepFields();
  const { chatDrafts: chats, commentWords: comments, commentLost: lost } = ui;
  writeStored(KEY, { chats, comments, lost });
}

export function loadWords(): void {
  const { chats, comments, lost } = record(readStored(KEY));
  ui.chatDrafts = idMap(Object.fromEntries(wordsOf(chats)));
  ui.commentWords = idMap(Object.fromEntries(wordsOf(comments)));
  const { words, cid } = record(lost);
  if (cid) ui.commentLost = { words: text(words), cid: text(cid) };
}

function wordsOf(stored: unknown): [place: string, words: string][] {
  return Object.entries(record(stored)).flatMap(([place, words]) =>
    text(words) ? [[place, text(words)]] : [],
  );
}

belongings.push(() => removeKey(KEY));
