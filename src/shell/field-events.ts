import { G } from '../core/app';
import { byId, closest, setMarkup } from '../core/dom';
import { NOTHING } from '../core/html';
import { cut } from '../core/text';
import { isPainting, render } from './render';
import { toast } from './toast';
import { ui } from './ui';

/** Longest chat message, in UTF-16 units of its plain text. */
export const MAX_MESSAGE = 500;

/** What the fields of the pages do while members type. Bound once; pages come and go. */
export function bindFieldEvents(): void {
  const stage = byId('stage');
  const now = (): void => {
    ui.lastInputAt = Date.now();
  };
  document.addEventListener('input', now, true);
  document.addEventListener('focusin', now, true);
  document.addEventListener('focusout', onFocusOut, true);
  stage?.addEventListener('scroll', onScroll, { capture: true, passive: true });

  byId('frame')?.addEventListener('keydown', onKeyDown);
  stage?.addEventListener('beforeinput', onBeforeInput);
  stage?.addEventListener('input', onInput);
  stage?.addEventListener('compositionend', (event) => {
    const input = chatInput(event);
    if (input) settleChatInput(input);
  });
}

/** A chat repaint that waited for the member to stop typing. */
function onFocusOut(event: FocusEvent): void {
  if (isPainting() || !ui.chatPendingRender || !chatInput(event)) return;
  ui.chatPendingRender = false;
  setTimeout(render, 0);
}

function onScroll(event: Event): void {
  ui.lastScrollAt = Date.now();
  const { target } = event;
  if (target instanceof HTMLElement && target.id === 'topicRow') ui.topicScroll = target.scrollLeft;
}

const ENTER: Readonly<Record<string, () => void>> = {
  chatInput: () => G.sendCurrent?.(),
  cmInput: () => G.sendComment?.(),
  authName: () => G.doRegister?.(),
  authAccount: () => G.doLogin?.(),
  authPass: () => (ui.authMode === 'login' ? G.doLogin?.() : G.doRegister?.()),
};

/** In these fields the keyboard's own key says that its member is done with it. */
const FINISHED = 'input[enterkeyhint="done"], input[enterkeyhint="search"]';

function closeKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}

function onKeyDown(event: KeyboardEvent): void {
  // Enter also picks a candidate of the input method; that one belongs to the text.
  if (event.key !== 'Enter' || event.isComposing || event.keyCode === 229) return;
  const field = closest(event.target, '[id]');
  const send = field && Object.hasOwn(ENTER, field.id) ? ENTER[field.id] : undefined;
  if (!send && !closest(event.target, FINISHED)) return;
  event.preventDefault();
  (send ?? closeKeyboard)();
}

function onBeforeInput(event: InputEvent): void {
  const input = chatInput(event);
  if (!input || event.isComposing || !event.inputType.startsWith('insert')) return;
  // Some keyboards report no Enter key, only the new line that it would make.
  if (event.inputType === 'insertParagraph' || event.inputType === 'insertLineBreak') {
    event.preventDefault();
    G.sendCurrent?.();
    return;
  }
  const replaces = document.getSelection()?.isCollapsed === false;
  if (!replaces && typedIn(input).length >= MAX_MESSAGE) event.preventDefault();
}

function onInput(event: Event): void {
  const input = chatInput(event);
  if (input) {
    if (!(event instanceof InputEvent && event.isComposing)) settleChatInput(input);
    return;
  }
  const field = closest(event.target, '[id]');
  if (field?.id === 'editBio') warnOfLongBio(field);
  if (!(field instanceof HTMLInputElement)) return;
  if (field.id === 'chatSearch') {
    ui.search = field.value;
    render();
  } else if (field.id === 'groupName') {
    ui.groupName = field.value;
  }
}

const BIO_LINES = 3;

function warnOfLongBio(bio: HTMLElement): void {
  // biome-ignore lint/performance/useDomNodeTextContent: only this text has the lines that are seen
  const lines = bio.innerText.replace(/\n$/, '').split('\n');
  if (lines.length > BIO_LINES) toast('简介最多写 3 行，多出的行保存时会被忽略');
}

/** Caps the text, draws emoji as pictures, and empties an empty input so that its hint returns. */
function settleChatInput(input: HTMLElement): void {
  const typed = typedIn(input);
  if (typed.length > MAX_MESSAGE) {
    G.chatInputSetText?.(input, cut(typed, MAX_MESSAGE));
    G.chatInputSetCaret?.(input, MAX_MESSAGE);
  }
  if (typed) G.chatInputNormalizeEmoji?.(input);
  else if (input.childNodes.length) setMarkup(input, NOTHING);
}

function typedIn(input: HTMLElement): string {
  return G.chatInputValue?.(input) ?? '';
}

function chatInput(event: Event): HTMLElement | null {
  const input = byId('chatInput');
  return input && event.target instanceof Node && input.contains(event.target) ? input : null;
}
