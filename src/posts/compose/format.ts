import { attempt } from '../../core/attempt';
import { byId } from '../../core/dom';
import { toast } from '../../shell/toast';
import { ui } from '../../shell/ui';
import { readCompose } from './field';
import { composeLevel } from './level';

export const FORMATS = {
  bold: { need: 3, name: '加粗', mark: 'B' },
  italic: { need: 4, name: '斜体', mark: 'I' },
  underline: { need: 5, name: '下划线', mark: 'U' },
} as const;

export type Format = keyof typeof FORMATS;

/** Not seen, but an element without any text would not hold the caret. */
const HOLDER = '\u200B';

/** Gives what is marked the format, or what is typed next. A second tap takes it back. */
export function applyFormat(format: Format): void {
  const { need, name } = FORMATS[format];
  if (composeLevel() < need) {
    toast(`LV${need} 后解锁${name}`);
    return;
  }
  const field = byId('composeText');
  if (!field) return;
  const apply = (): void => {
    if (!attempt(() => write(field, format))) {
      toast('格式没有生效，请把光标放在要输入的位置后再点一次');
    }
    readCompose();
  };
  if (document.activeElement === field) {
    apply();
    return;
  }
  // Before the focus, which may turn what was marked into a caret.
  const marked = ui.composeRange;
  field.focus();
  if (marked && isIn(field, marked)) attempt(() => select(marked));
  setTimeout(apply);
}

/** False when there is no place in the field to write it to. */
function write(field: HTMLElement, format: Format): boolean {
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
  const element = document.createElement(tagOf(format));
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

function tagOf(format: Format): string {
  return FORMATS[format].mark.toLowerCase();
}

function elementAt(node: Node, field: HTMLElement, format: Format): HTMLElement | null {
  const element = node instanceof HTMLElement ? node : node.parentElement;
  const found = element?.closest<HTMLElement>(tagOf(format)) ?? null;
  return found && field.contains(found) ? found : null;
}

function isIn(field: HTMLElement, { startContainer, endContainer }: Range): boolean {
  return field.contains(startContainer) && field.contains(endContainer);
}

function select(range: Range): void {
  const selection = document.getSelection();
  selection?.removeAllRanges();
  selection?.addRange(range);
  ui.composeRange = range.cloneRange();
}
