import { byId, closest, setMarkup, typeMarkup } from '../../core/markup/dom';
import { html, NOTHING } from '../../core/markup/html';

/** What the fields have in common in which words can be bold. Files that come in go to whoever wants them. */
export function watchRichField(
  id: string,
  signal: AbortSignal,
  onFile: (file: File) => void = () => {},
): void {
  const fieldOf = ({ target }: Event): HTMLElement | null => closest(target, `#${id}`);

  /** Pictures, colours and sizes from elsewhere would be seen in the field and kept nowhere. */
  const takeWords = (event: Event): void => {
    const brought = fieldOf(event) && broughtBy(event);
    if (!brought) return;
    event.preventDefault();
    const words = brought.getData('text/plain');
    if (words) insertWords(words);
    [...brought.files].forEach(onFile);
  };

  /** Browsers leave a line break in a field that was emptied, and it would not say any more what it is for. */
  const restoreHint = (event: Event): void => {
    const field = fieldOf(event);
    const [only, more] = field?.childNodes ?? [];
    if (field && only instanceof HTMLBRElement && !more) setMarkup(field, NOTHING);
  };

  const stage = byId('stage');
  stage?.addEventListener('paste', takeWords, { signal });
  // Words that are dragged within the field have left their old place by now, and the caret is at the new one.
  stage?.addEventListener('beforeinput', takeWords, { signal });
  stage?.addEventListener('input', restoreHint, { signal });
}

/** Browsers lay the field out again for each line of a text. A whole chapter would hold the phone up for seconds. */
const MANY_LINES = 40;

function insertWords(words: string): void {
  const [first, ...others] = words.split(/\r\n?|\n/);
  if (others.length < MANY_LINES) document.execCommand('insertText', false, words);
  else typeMarkup(html`${first}${others.map((line) => html`<div>${line || html`<br>`}</div>`)}`);
}

function broughtBy(event: Event): DataTransfer | null {
  if (event instanceof ClipboardEvent) return event.clipboardData;
  return event instanceof InputEvent && event.inputType.startsWith('insertFrom')
    ? event.dataTransfer
    : null;
}
