import { byId } from '../../core/markup/dom';

/**
 * What members have typed survives a repaint. Most fields are not even touched by one; this brings
 * the text back into those that were rebuilt. A field whose markup always says what belongs into it
 * carries `data-bound` and follows the markup instead: a search box after "clear". A consent box that
 * was rebuilt is so asked for anew, but no repaint takes it back under the member's finger.
 */
type Field = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;

interface Typed {
  field: HTMLElement;
  /** What the markup had put there, to tell a typed text from a given one. */
  given: string;
  value: string;
  selection: readonly [number, number] | null;
  focused: boolean;
}

const FIELDS = 'input[id], textarea[id], select[id], [contenteditable][id]';

export function rememberTyped(stage: HTMLElement): Typed[] {
  return [...stage.querySelectorAll<HTMLElement>(FIELDS)].map((field) => ({
    field,
    given: givenValue(field),
    value: currentValue(field),
    selection: selectionOf(field),
    focused: document.activeElement === field,
  }));
}

export function restoreTyped(typed: readonly Typed[]): void {
  for (const { field, given, value, selection, focused } of typed) {
    const now = byId(field.id);
    if (!now) continue;
    if (now !== field && !now.hasAttribute('data-bound') && givenValue(now) === given) {
      if (isField(now)) writeValue(now, value);
      else now.replaceChildren(...field.childNodes);
    }
    if (focused && document.activeElement !== now) {
      now.focus({ preventScroll: true });
      select(now, selection);
    }
  }
}

/** Whether somebody has written there what stands nowhere else. */
export function hasWords(box: HTMLElement): boolean {
  return [...box.querySelectorAll<Field>('input, textarea')].some(
    (field) => !isTicked(field) && field.value.trim() !== '' && field.value !== givenValue(field),
  );
}

/** What a question says before they go; empty when there are none. */
export function wordsAtStake(box: HTMLElement, place?: string): string {
  return hasWords(box) ? `写到一半的内容${place ? '会留着' : '不会保留'}。` : '';
}

export function followMarkup(stage: HTMLElement): void {
  for (const field of stage.querySelectorAll<HTMLElement>('[data-bound]')) {
    if (isField(field) && !isTicked(field) && field.value !== givenValue(field)) {
      writeValue(field, givenValue(field));
    }
  }
}

function isField(element: HTMLElement): element is Field {
  return (
    element instanceof HTMLInputElement ||
    element instanceof HTMLTextAreaElement ||
    element instanceof HTMLSelectElement
  );
}

function currentValue(field: HTMLElement): string {
  if (isTicked(field)) return String(field.checked);
  return isField(field) ? field.value : (field.textContent ?? '');
}

function givenValue(field: HTMLElement): string {
  if (isTicked(field)) return String(field.defaultChecked);
  if (field instanceof HTMLSelectElement) {
    return field.querySelector<HTMLOptionElement>('option[selected]')?.value ?? '';
  }
  return field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement
    ? field.defaultValue
    : '';
}

function writeValue(field: Field, value: string): void {
  if (isTicked(field)) field.checked = value === 'true';
  else field.value = value;
}

function isTicked(field: HTMLElement): field is HTMLInputElement {
  return field instanceof HTMLInputElement && ['checkbox', 'radio'].includes(field.type);
}

function selectionOf(field: HTMLElement): readonly [number, number] | null {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return null;
  // Number, date and the like report no selection.
  const start = field.selectionStart;
  return start === null ? null : [start, field.selectionEnd ?? start];
}

function select(field: HTMLElement, selection: readonly [number, number] | null): void {
  if (selection && (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) {
    field.setSelectionRange(...selection);
  }
}
