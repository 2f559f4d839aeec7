import { G } from '../core/app';
import { byId } from '../core/dom';
import { type ChatDraft, ui } from './ui';

/** The chat whose page stands on the stage: `ui.chatId` may already name the next one. */
let paintedChat: string | null = null;

export function notePaintedChat(): void {
  paintedChat = ui.view === 'chat' ? ui.chatId : null;
}

/** A chat that was being opened has got its real id: its page, draft and text go along. */
export function renameChatDraft(from: string, to: string): void {
  if (paintedChat === from) paintedChat = to;
  const draft = ui.chatDrafts?.[from];
  if (!ui.chatDrafts || !draft) return;
  delete ui.chatDrafts[from];
  ui.chatDrafts[to] = draft;
}

/** The page of a chat may still stand while its member signs out: nothing of it is kept any more. */
export function forgetChatDrafts(): void {
  paintedChat = null;
  ui.chatDrafts = {};
}

/** Keeps what is typed in the painted chat, with the caret, under that chat's id. */
export function stashChatDraft(): void {
  const input = byId('chatInput');
  if (!paintedChat || !input) return;
  const value = G.chatInputValue?.(input) ?? '';
  const caret = G.chatInputCaret?.(input) ?? value.length;
  const draft: ChatDraft = {
    value,
    start: caret,
    end: caret,
    focused: document.activeElement === input,
  };
  ui.chatDrafts = { ...ui.chatDrafts, [paintedChat]: draft };
}

/** Words that nobody is writing on at the moment. */
export function draftOf(value: string): ChatDraft {
  return { value, start: value.length, end: value.length, focused: false };
}

/** Writes the open chat's draft into its freshly painted input. */
export function restoreChatDraft(): void {
  const input = byId('chatInput');
  const draft = ui.chatId ? ui.chatDrafts?.[ui.chatId] : undefined;
  if (!input || !draft) return;
  if (G.chatInputValue?.(input) !== draft.value) G.chatInputSetText?.(input, draft.value);
  // Only then: a caret takes the focus along, and the keyboard with it.
  if (!draft.focused || document.hidden) return;
  G.chatInputSetCaret?.(input, draft.start);
  input.focus({ preventScroll: true });
}
