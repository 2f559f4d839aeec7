import { cut } from '../core/base/text';
import { byId, setMarkup } from '../core/markup/dom';
import { NOTHING } from '../core/markup/html';
import {
  chatInputNormalizeEmoji,
  chatInputSetCaret,
  chatInputSetText,
  chatInputUnfoldLines,
  chatInputValue,
  MAX_MESSAGE,
} from './chat-input';
import { sendCurrent } from './send';
import { showRest } from './show-chats';

/** What the field of a chat does while its member types. */
export function followTyping(left: AbortSignal): void {
  const listen = <Name extends keyof HTMLElementEventMap>(
    name: Name,
    run: (input: HTMLElement, event: HTMLElementEventMap[Name]) => void,
  ): void => {
    const heed = (event: HTMLElementEventMap[Name]): void => {
      const input = byId('chatInput');
      if (input && event.target instanceof Node && input.contains(event.target)) run(input, event);
    };
    byId('stage')?.addEventListener(name, heed, { signal: left });
  };
  listen('beforeinput', onBeforeInput);
  listen('input', (input, event) => {
    if (!(event instanceof InputEvent && event.isComposing)) settle(input);
  });
  listen('compositionend', settle);
  listen('focusout', showRest);
}

function onBeforeInput(input: HTMLElement, event: InputEvent): void {
  if (event.isComposing || !event.inputType.startsWith('insert')) return;
  // Some keyboards report no Enter key, only the new line that it would make.
  if (event.inputType === 'insertParagraph' || event.inputType === 'insertLineBreak') {
    event.preventDefault();
    sendCurrent();
    return;
  }
  const replaces = document.getSelection()?.isCollapsed === false;
  if (!replaces && chatInputValue(input).length >= MAX_MESSAGE) event.preventDefault();
}

/** Caps the text, draws emoji as pictures, and empties an empty input so that its hint returns. */
function settle(input: HTMLElement): void {
  chatInputUnfoldLines(input);
  const typed = chatInputValue(input);
  if (typed.length > MAX_MESSAGE) {
    chatInputSetText(input, cut(typed, MAX_MESSAGE));
    chatInputSetCaret(input, MAX_MESSAGE);
  }
  if (typed) chatInputNormalizeEmoji(input);
  else if (input.childNodes.length) setMarkup(input, NOTHING);
}
