import { byId } from '../core/markup/dom';
import type { Chat, Message } from '../core/records';
import { chatField, placeOf } from './chat-draft';
import { chatInputSetCaret } from './chat-input';
import { findOutgoing } from './outbox';

/** What could not be sent returns to the field, unless the next message is being written there. */
export function giveBack(chat: Chat, text: string): void {
  const input = byId('chatInput');
  if (!chatField.giveBack(placeOf(chat.id), text)) return;
  if (document.activeElement === input) chatInputSetCaret(input, text.length);
}

/** Takes it out again, for it would go out twice. */
export function takeFromInput(chat: Chat, text: string): void {
  if (text) chatField.takeOut(placeOf(chat.id), text);
}

/** Of messages that had failed: only the answer was lost, as the server's copy shows. */
export function takeArrivedWords(chatId: string, failed: readonly Message[]): void {
  for (const message of failed) {
    const held = findOutgoing(chatId, message);
    if (held?.message.id) takeFromInput(held.chat, message.text);
  }
}
