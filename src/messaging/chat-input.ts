import { elementOf, setMarkup } from '../core/markup/dom';
import { emojiHTML, emojiImg } from '../core/markup/emoji';
import { esc, html, join, type Markup } from '../core/markup/html';

/** Longest chat message, in UTF-16 units of its plain text. */
export const MAX_MESSAGE = 500;

/**
 * The field of a chat shows emoji as the same pictures as the bubbles do, already while typing. All
 * lengths and places count the characters of its plain text, where a picture is its emoji.
 */
type Field = HTMLElement | null | undefined;

const NO_WIDTH = '\u200B';

export function chatInputValue(input: Field): string {
  if (!input) return '';
  if (isPlainField(input)) return input.value;
  const text = chatInputNodeText(input);
  // Browsers end an empty line with a break of their own, which nobody has typed.
  return isBreak(input.lastChild) ? text.slice(0, -1) : text;
}

/** The plain text of any content. */
function chatInputNodeText(root: Node): string {
  let text = '';
  for (const piece of piecesOf(root)) text += textOf(piece);
  return text.replaceAll(NO_WIDTH, '');
}

export function chatInputSetText(input: Field, text: string): void {
  if (!input) return;
  if (isPlainField(input)) input.value = text;
  else setMarkup(input, contentFor(text));
}

function contentFor(text: string): Markup {
  const lines = text.split('\n');
  // A break at the very end is not seen without one more.
  if (lines.length > 1 && !lines.at(-1)) lines.push('');
  return join(lines.map(emojiHTML), html`<br>`);
}

function chatInputCaret(input: Field): number {
  if (!input) return 0;
  if (isPlainField(input)) return input.selectionStart ?? input.value.length;
  const { length } = chatInputValue(input);
  const selection = document.getSelection();
  const focus = selection?.focusNode;
  if (!selection || !focus || !input.contains(focus)) return length;
  const before = document.createRange();
  before.setStart(input, 0);
  before.setEnd(focus, selection.focusOffset);
  return Math.min(length, chatInputNodeText(before.cloneContents()).length);
}

/** Behind the end counts as the end. */
export function chatInputSetCaret(input: Field, offset: number): void {
  if (!input) return;
  let left = Math.max(0, offset || 0);
  if (isPlainField(input)) {
    input.setSelectionRange(left, left);
    return;
  }
  for (const piece of piecesOf(input)) {
    const { length } = textOf(piece).replaceAll(NO_WIDTH, '');
    if (left <= length) {
      if (piece instanceof Text) putCaret(piece, placeIn(piece.data, left));
      else putCaretBeside(piece, left > 0);
      showCaret(input);
      return;
    }
    left -= length;
  }
  putCaret(input, input.childNodes.length);
  showCaret(input);
}

/** Browsers follow the caret while members type, not when it is put somewhere. */
function showCaret(input: HTMLElement): void {
  if (chatInputCaret(input) === chatInputValue(input).length) input.scrollTop = input.scrollHeight;
}

/** Whether the text holds anything that is drawn as a picture. */
function chatInputHasRawEmoji(input: Field): boolean {
  if (!input || isPlainField(input)) return false;
  return piecesOf(input).some((piece) => {
    return piece instanceof Text && emojiHTML(piece.data).text !== esc(piece.data);
  });
}

/** Draws emoji that came from the keyboard as pictures. The caret stays behind the same character. */
export function chatInputNormalizeEmoji(input: Field): void {
  if (!input || !chatInputHasRawEmoji(input)) return;
  const text = chatInputValue(input);
  const before = elementOf(html`<p>${emojiHTML(text.slice(0, chatInputCaret(input)))}</p>`);
  chatInputSetText(input, text);
  chatInputSetCaret(input, chatInputNodeText(before).length);
}

/** Some keyboards hand over several lines at once, and browsers make a block of each. Here lines end in breaks. */
export function chatInputUnfoldLines(input: HTMLElement): void {
  const lines = [...input.children].filter((child) => child.nodeName === 'DIV');
  if (!lines.length) return;
  const { focusNode = null, focusOffset = 0 } = document.getSelection() ?? {};
  const begun = lines.filter(({ previousSibling: before }) => before && !endsLine(before));
  for (const line of begun) line.before(document.createElement('br'));
  for (const line of lines) {
    // It only gives an empty line its height.
    if (line.nextSibling && isBreak(line.lastChild)) line.lastChild?.remove();
    line.replaceWith(...line.childNodes);
  }
  if (focusNode instanceof Text && input.contains(focusNode)) putCaret(focusNode, focusOffset);
  else chatInputSetCaret(input, chatInputValue(input).length);
}

function endsLine(node: Node): boolean {
  return isBreak(node) || (node instanceof Text && node.data.endsWith('\n'));
}

/** Puts an emoji at the caret, in place of what is selected; at the end when the caret is elsewhere. */
export function chatInputInsertEmoji(input: Field, emoji: string): void {
  // The emoji can also be opened beside a field that is locked.
  if (!input?.isContentEditable) return;
  const range = selectedIn(input);
  input.focus({ preventScroll: true });
  const left = chatInputValue(input).length - chatInputNodeText(range.cloneContents()).length;
  if (left + emoji.length > MAX_MESSAGE) return;
  range.deleteContents();
  const picture = elementOf(html`<p>${emojiImg(emoji)}</p>`).firstChild;
  if (!picture) return;
  range.insertNode(picture);
  putCaretBeside(picture, true);
  showCaret(input);
}

function selectedIn(input: HTMLElement): Range {
  const selection = document.getSelection();
  if (selection?.anchorNode && input.contains(selection.anchorNode)) {
    // A copy: taking the focus moves the caret.
    return selection.getRangeAt(0).cloneRange();
  }
  const end = document.createRange();
  end.selectNodeContents(input);
  end.collapse(false);
  return end;
}

/** What counts in the content, in its order: texts, pictures and breaks. */
function piecesOf(root: Node): (Text | Element)[] {
  const pieces: (Text | Element)[] = [];
  for (const node of root.childNodes) {
    if (node instanceof Text || node instanceof HTMLImageElement || isBreak(node)) {
      pieces.push(node as Text | Element);
    } else {
      pieces.push(...piecesOf(node));
    }
  }
  return pieces;
}

function textOf(piece: Text | Element): string {
  if (piece instanceof Text) return piece.data;
  if (piece instanceof HTMLImageElement) return piece.dataset.e || piece.alt;
  return '\n';
}

function isBreak(node: Node | null): boolean {
  return node?.nodeName === 'BR';
}

function isPlainField(input: HTMLElement): input is HTMLInputElement | HTMLTextAreaElement {
  return input instanceof HTMLInputElement || input instanceof HTMLTextAreaElement;
}

/** Where a number of characters ends in a text that may hold others without width. */
function placeIn(text: string, count: number): number {
  let at = 0;
  for (let left = count; left > 0 && at < text.length; at++) if (text[at] !== NO_WIDTH) left--;
  return at;
}

function putCaret(node: Node, offset: number): void {
  document.getSelection()?.collapse(node, offset);
}

function putCaretBeside(node: Node, behind: boolean): void {
  const { parentNode } = node;
  if (!parentNode) return;
  putCaret(parentNode, [...parentNode.childNodes].indexOf(node as ChildNode) + (behind ? 1 : 0));
}
