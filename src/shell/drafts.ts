import { idMap } from '../core/id-map';
import { record, text } from '../core/read';
import { mapField } from '../core/read-fields';
import { readStored, removeKey, writeStored } from '../core/storage';
import { belongings } from './leave-account';
import { keepFields } from './render';
import { ui } from './ui';

const KEY = 'qnl.unfinished';

/**
 * The phone may end a page that nobody sees. What its member was writing in chats and under posts waits
 * for the next start.
 */
export function storeDrafts(): void {
  keepFields();
  const { chatDrafts: chats, commentWords: comments, commentLost: lost } = ui;
  writeStored(KEY, { chats, comments, lost });
}

export function loadDrafts(): void {
  const { chats, comments, lost } = record(readStored(KEY));
  ui.chatDrafts = readWords(chats) ?? idMap();
  ui.commentWords = readWords(comments) ?? idMap();
  const { words, cid } = record(lost);
  if (cid) ui.commentLost = { words: text(words), cid: text(cid) };
}

const readWords = mapField((words) => text(words) || null);

belongings.push(() => removeKey(KEY));
