import { Store } from '../core/document/store';
import type { Chat } from '../core/records';
import { belongings } from '../shell/state/belongings';
import { ui } from '../shell/state/ui';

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

interface Opening {
  chat: Chat;
  end: Promise<void>;
  finish(): void;
}

/** The chats that the server has still to name. */
const opening = new Map<string, Opening>();

/** The ids that it has given, by the temporary ones. */
const named = new Map<string, string>();

export function isOpening(chatId: string): boolean {
  return opening.has(chatId);
}

export function beginOpening(chat: Chat): void {
  let finish = () => {};
  const end = new Promise<void>((resolve) => {
    finish = resolve;
  });
  opening.set(chat.id, { chat, end, finish });
}

/** Without an id the opening has failed. */
export function endOpening(temporary: string, id = ''): void {
  if (id) named.set(temporary, id);
  opening.get(temporary)?.finish();
  opening.delete(temporary);
}

/** The id under which the server knows a chat, as soon as there is one. */
export async function serverIdOf(chatId: string): Promise<string> {
  await opening.get(chatId)?.end;
  const id = named.get(chatId) ?? chatId;
  if (isTemporary(id)) throw new Error('This chat could not be opened.');
  return id;
}

/**
 * The chat as it is now, also when it was asked for by its temporary id. A pull drops the record of one
 * that is being opened, since the server's list does not know it yet.
 */
export function currentChat(chatId: string | null): Chat | null {
  const id = chatId ?? '';
  return Store.findChat(named.get(id) ?? id) ?? opening.get(id)?.chat ?? null;
}

export function chatOnScreen(): Chat | null {
  return currentChat(ui.chatId);
}

belongings.push(() => {
  for (const id of [...opening.keys()]) endOpening(id);
  named.clear();
});
