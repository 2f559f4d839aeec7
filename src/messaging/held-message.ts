import type { Markup } from '../core/markup/html';
import type { Chat, Message } from '../core/records';
import { held } from '../shell/page/hold';

/** A merge may move messages without a repaint, so the row also names its message. */
export function holdMessage(chatId: string, message: Message, index: number): Markup {
  return held('msg', chatId, index, nameOf(message));
}

/** The message that a row was painted for; none when it has gone. */
export function heldMessage(chat: Chat, index: string, name: string): Message | undefined {
  const there = chat.messages[Number(index)];
  return there && isNamed(there, name) ? there : chat.messages.find((one) => isNamed(one, name));
}

function nameOf({ clientId, id, ts }: Message): string {
  return clientId || id || String(ts);
}

/** The server's answer gives a sent message an id and another time. */
function isNamed(message: Message, name: string): boolean {
  return [message.clientId, message.id, String(message.ts)].includes(name);
}
