import { cut } from '../../core/base/text';
import { byId } from '../../core/markup/dom';
import type { HutState } from '../state/record';
import { ensure, store } from '../state/state';

const MAX_WORDS = 500;

const fieldNow = (): HTMLTextAreaElement | null => byId('zhiriChatInput', HTMLTextAreaElement);

/** What stands in the field; the stored draft while there is none. */
export function writtenWords(): string {
  return cut((fieldNow()?.value ?? ensure().chatDraft).trim(), MAX_WORDS);
}

/** Puts words into the field, or takes them out of it. */
export function putWords(words: string): void {
  ensure().chatDraft = words;
  const field = fieldNow();
  if (field) write(field, words);
}

/** Whose words stand in the field: the next member on this phone must not get them. */
let writer: HutState | null = null;

/** Whoever leaves in the middle of a sentence finds it again, also when the phone has ended the app. */
export function keepWords(): void {
  const field = fieldNow();
  const hut = ensure();
  if (!field || hut !== writer) return;
  const words = cut(field.value, MAX_WORDS);
  if (words === hut.chatDraft) return;
  hut.chatDraft = words;
  store();
}

/**
 * A field that has just come up gets the draft. Never again after that: whoever is in the middle of a
 * character would lose it.
 */
export function fillField(): void {
  const field = fieldNow();
  if (field && !field.dataset.filled) {
    field.dataset.filled = '1';
    writer = ensure();
    write(field, writer.chatDraft);
  }
}

/** As by hand: on older phones the field finds its height as members type. */
function write(field: HTMLTextAreaElement, words: string): void {
  field.value = words;
  field.dispatchEvent(new Event('input', { bubbles: true }));
}
