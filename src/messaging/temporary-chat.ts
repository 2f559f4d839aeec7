import type { Chat } from '../core/records';
import { Store } from '../core/store';
import { belongings } from '../shell/leave-account';
import { ui } from '../shell/ui';

/**
 * A private chat opens at once, under an id of its own until the server has named it. Nothing can be
 * sent to it before.
 */
const PREFIX = 'tmp_';

export function temporaryId(uid: string): string {
  return PREFIX + uid;
}

export function isTemporary(chatId: string): boolean {
  return chatId.startsWith(PREFIX);
}

/** The chats that the server has still to name. */
const opening = new Map<string, Chat>();

/** The ids that it has given, by the temporary ones. */
const named = new Map<string, string>();

export function isOpening(chatId: string): boolean {
  return opening.has(chatId);
}

export function beginOpening(chat: Chat): void {
  opening.set(chat.id, chat);
}

/** Without an id the opening has failed. */
export function endOpening(temporary: string, id = ''): void {
  opening.delete(temporary);
  if (id) named.set(temporary, id);
}

/** The present id of a chat: an upload may have begun before the server named it. */
export function idOfChat(chatId: string): string {
  return named.get(chatId) ?? chatId;
}

/** The chat on the screen. The server's list does not know one that is being opened, so a pull drops it. */
export function chatOnScreen(): Chat | null {
  return Store.findChat(ui.chatId) ?? opening.get(ui.chatId ?? '') ?? null;
}

belongings.push(() => {
  opening.clear();
  named.clear();
});
