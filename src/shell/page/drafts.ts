import { idMap } from '../../core/base/id-map';
import { record, text } from '../../core/base/read';
import { mapField } from '../../core/readers/read-fields';
import { layers } from '../frame/layers';
import { farewells } from '../state/belongings';
import { ownRecord } from '../state/own-record';
import { type Ui, ui } from '../state/ui';
import { moveFormerWords } from '../words/former-words';
import { storeWords } from '../words/words';
import { keepFields } from './render';

/** The comments whose answers were lost: their next tries go by the same names. */
const lostComments = ownRecord({
  key: 'qnl.unfinished',
  read: (stored) => ({ lost: mapField(readLost)(record(stored).lost) ?? idMap() }),
});

function readLost(stored: unknown): Ui['commentLost'][string] | null {
  const { words, cid } = record(stored);
  return cid ? { words: text(words), cid: text(cid) } : null;
}

/** The phone may end a page that nobody sees, and the server a session. What was being written waits. */
export function storeDrafts(): void {
  keepFields();
  for (const layer of layers) layer.keep?.();
  storeWords();
  lostComments.save({ lost: ui.commentLost });
}

export function loadDrafts(): void {
  moveFormerWords();
  ui.commentLost = lostComments.get().lost;
}

farewells.push(storeDrafts);
