import { byId } from '../../core/dom';
import { cut } from '../../core/text';
import { ensure } from '../state/state';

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
  if (field) field.value = words;
  fitField();
}

/** Whoever leaves in the middle of a sentence finds it again. */
export function keepWords(): void {
  const field = fieldNow();
  if (field) ensure().chatDraft = cut(field.value, MAX_WORDS);
}

/**
 * A field that has just come up gets the draft. Never again after that: whoever is in the middle of a
 * character would lose it.
 */
export function fillField(): void {
  const field = fieldNow();
  if (field && !field.dataset.filled) {
    field.dataset.filled = '1';
    field.value = ensure().chatDraft;
  }
  fitField();
}

/** The field is as high as its words, up to what the sheet allows. */
function fitField(): void {
  const field = fieldNow();
  if (!field) return;
  field.style.height = '';
  const edges = field.offsetHeight - field.clientHeight;
  if (field.scrollHeight > field.clientHeight)
    field.style.height = `${field.scrollHeight + edges}px`;
}

export function fitWhileWriting(left: AbortSignal): void {
  document.addEventListener('input', fitField, { signal: left });
}
