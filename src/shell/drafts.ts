import { record, text } from '../core/base/read';
import { farewells } from './belongings';
import { moveFormerWords } from './former-words';
import { layers } from './layers';
import { ownRecord } from './own-record';
import { keepFields } from './render';
import { ui } from './ui';
import { storeWords } from './words';

/** The comment whose answer was lost: its next try goes by the same name. */
const lostComment = ownRecord({
  key: 'qnl.unfinished',
  read: (stored) => record(record(stored).lost),
});

/** The phone may end a page that nobody sees, and the server a session. What was being written waits. */
export function storeDrafts(): void {
  keepFields();
  for (const layer of layers) layer.keep?.();
  storeWords();
  lostComment.save({ lost: ui.commentLost });
}

export function loadDrafts(): void {
  moveFormerWords();
  const { words, cid } = lostComment.get();
  if (cid) ui.commentLost = { words: text(words), cid: text(cid) };
}

farewells.push(storeDrafts);
