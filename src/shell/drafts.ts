import { idMap } from '../core/id-map';
import { record, text } from '../core/read';
import { mapField } from '../core/read-fields';
import { farewells } from './leave-account';
import { ownRecord } from './own-record';
import { keepFields } from './render';
import { ui } from './ui';

/**
 * The phone may end a page that nobody sees, and the server a session. What the member was writing in chats
 * and under posts waits for them.
 */
const drafts = ownRecord({ key: 'qnl.unfinished', read: record, leaves: true });

export function storeDrafts(): void {
  keepFields();
  const { chatDrafts: chats, commentWords: comments, commentLost: lost } = ui;
  drafts.save({ chats, comments, lost });
}

export function loadDrafts(): void {
  const { chats, comments, lost } = drafts.get();
  ui.chatDrafts = readWords(chats) ?? idMap();
  ui.commentWords = readWords(comments) ?? idMap();
  const { words, cid } = record(lost);
  if (cid) ui.commentLost = { words: text(words), cid: text(cid) };
}

const readWords = mapField((words) => text(words) || null);

farewells.push(storeDrafts);
