import { byId, closest } from '../../core/markup/dom';

/**
 * Of what is pasted or dropped into the field with this id, only the words come in. Pictures, colours and sizes
 * from elsewhere would be seen there and kept nowhere; files go to whoever wants them.
 */
export function takeOnlyWords(
  id: string,
  signal: AbortSignal,
  onFile: (file: File) => void = () => {},
): void {
  const take = (event: Event): void => {
    const brought = broughtBy(event);
    if (!brought || !closest(event.target, `#${id}`)) return;
    event.preventDefault();
    const words = brought.getData('text/plain');
    if (words) document.execCommand('insertText', false, words);
    [...brought.files].forEach(onFile);
  };
  const stage = byId('stage');
  stage?.addEventListener('paste', take, { signal });
  // Words that are dragged within the field have left their old place by now, and the caret is at the new one.
  stage?.addEventListener('beforeinput', take, { signal });
}

function broughtBy(event: Event): DataTransfer | null {
  if (event instanceof ClipboardEvent) return event.clipboardData;
  return event instanceof InputEvent && event.inputType.startsWith('insertFrom')
    ? event.dataTransfer
    : null;
}
