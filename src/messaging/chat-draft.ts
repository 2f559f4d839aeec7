import { byId } from '../core/dom';
import { idMap } from '../core/id-map';
import { belongings } from '../shell/leave-account';
import { ui } from '../shell/ui';
import { openChatId } from '../shell/where';
import { chatInputSetText, chatInputValue } from './chat-input';

/** The chat whose page stands on the stage: `ui.chatId` may already name the next one. */
let paintedChat: string | null = null;

export function notePaintedChat(): void {
  paintedChat = openChatId();
}

/** A chat that was being opened has got its real id: its page, draft and text go along. */
export function renameChatDraft(from: string, to: string): void {
  if (paintedChat === from) paintedChat = to;
  const draft = ui.chatDrafts?.[from];
  if (!ui.chatDrafts || draft === undefined) return;
  delete ui.chatDrafts[from];
  ui.chatDrafts[to] = draft;
}

// The page of a chat may still stand while its member signs out: nothing of it is kept any more.
belongings.push(() => {
  paintedChat = null;
});

/** Keeps what is typed in the painted chat under that chat's id. */
export function stashChatDraft(): void {
  const input = byId('chatInput');
  if (!paintedChat || !input) return;
  const words = chatInputValue(input);
  ui.chatDrafts = idMap({ ...ui.chatDrafts, [paintedChat]: words });
}

/**
 * Writes the open chat's draft into its freshly painted input. Focus and caret stay away: they would
 * bring the keyboard up over a chat that was opened to be read.
 */
export function restoreChatDraft(): void {
  const input = byId('chatInput');
  const draft = ui.chatId ? ui.chatDrafts?.[ui.chatId] : undefined;
  if (input && draft) chatInputSetText(input, draft);
}
