import { byId } from '../core/dom';
import { idMap } from '../core/id-map';
import type { Chat, Message } from '../core/records';
import { ui } from '../shell/ui';
import { isOpenChat } from '../shell/where';
import { chatInputSetCaret, chatInputSetText, chatInputValue } from './chat-input';
import { findOutgoing } from './outbox';

/** What could not be sent returns to the field, unless the next message is being written there. */
export function giveBack(chat: Chat, text: string): void {
  const input = isOpenChat(chat) ? byId('chatInput') : null;
  const drafts = ui.chatDrafts ?? idMap();
  if (input) {
    if (chatInputValue(input)) return;
    chatInputSetText(input, text);
    if (document.activeElement === input) chatInputSetCaret(input, text.length);
  } else if (!drafts[chat.id]) {
    ui.chatDrafts = idMap({ ...drafts, [chat.id]: text });
  }
}

/** Takes it out again, for it would go out twice. */
export function takeFromInput(chat: Chat, text: string): void {
  const input = isOpenChat(chat) ? byId('chatInput') : null;
  if (!text) return;
  if (input) {
    if (chatInputValue(input).trim() === text) chatInputSetText(input, '');
  } else if (ui.chatDrafts?.[chat.id]?.trim() === text) {
    delete ui.chatDrafts[chat.id];
  }
}

/** Of messages that had failed: only the answer was lost, as the server's copy shows. */
export function takeArrivedWords(chatId: string, failed: readonly Message[]): void {
  for (const message of failed) {
    const held = findOutgoing(chatId, message);
    if (held?.message.id) takeFromInput(held.chat, message.text);
  }
}
