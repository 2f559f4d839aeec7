import { record, text } from '../../core/base/read';
import { layers } from '../frame/layers';
import { farewells } from '../state/belongings';
import { ownRecord } from '../state/own-record';
import { ui } from '../state/ui';
import { moveFormerWords } from '../words/former-words';
import { storeWords } from '../words/words';
import { keepFields } from './render';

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
