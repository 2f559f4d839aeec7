const TAGS = { bold: 'b', italic: 'i', underline: 'u' } as const;

export type Format = keyof typeof TAGS;

/** Not seen, but an element without any text would not hold the caret. */
export const HOLDER = '\u200B';

/**
 * Gives what is marked in a field the format, or what is typed next; there a second call takes it back. False
 * when the field holds no caret.
 */
export function formatText(field: HTMLElement, format: Format): boolean {
  const selection = document.getSelection();
  const range = selection?.rangeCount ? selection.getRangeAt(0) : null;
  if (!range || !isIn(field, range)) return false;
  if (!range.collapsed) {
    if (!document.execCommand(format)) wrapRange(range, format);
    return true;
  }
  // On a bare caret that command changes nothing that lasts: keyboards begin anew with each word.
  const around = elementAt(range.startContainer, field, format);
  if (around) leaveElement(around);
  else wrapRange(range, format);
  return true;
}

function wrapRange(range: Range, format: Format): void {
  const element = document.createElement(TAGS[format]);
  if (range.collapsed) element.append(HOLDER);
  else element.append(range.extractContents());
  range.insertNode(element);
  const inside = document.createRange();
  inside.selectNodeContents(element);
  if (element.textContent === HOLDER) inside.collapse();
  select(inside);
}

function leaveElement(element: HTMLElement): void {
  const next = document.createTextNode(HOLDER);
  element.after(next);
  const after = document.createRange();
  after.selectNodeContents(next);
  after.collapse();
  select(after);
}

function elementAt(node: Node, field: HTMLElement, format: Format): HTMLElement | null {
  const element = node instanceof HTMLElement ? node : node.parentElement;
  const found = element?.closest<HTMLElement>(TAGS[format]) ?? null;
  return found && field.contains(found) ? found : null;
}

function isIn(field: HTMLElement, { startContainer, endContainer }: Range): boolean {
  return field.contains(startContainer) && field.contains(endContainer);
}

export function select(range: Range): void {
  const selection = document.getSelection();
  selection?.removeAllRanges();
  selection?.addRange(range);
}
