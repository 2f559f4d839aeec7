import { API } from '../core/api';
import type { Chat } from '../core/records';
import { Store } from '../core/store';
import { belongings } from '../shell/leave-account';
import { ui } from '../shell/ui';
import { forgetShown } from './message-rows';
import { isTemporary } from './temporary-chat';

/** Messages often come in bursts; one mark for all of them is enough. */
const BURST = 1500;

const chatReadTimers = new Map<string, number>();

/** The member has seen everything in the chat. */
export function markChatReadNow(chatId: string | null): void {
  if (!chatId) return;
  cancel(chatId);
  forgetShown(chatId);
  const chat = Store.findChat(chatId);
  if (chat) noteRead(chat);
  else ui.readChatAt = { ...ui.readChatAt, [chatId]: Date.now() };
  Store.save();
  tellServer(chatId);
}

/** The same on this phone alone. */
export function noteRead(chat: Chat): void {
  // The server's clock may run ahead: its last message must not count as unread again.
  const last = chat.messages.at(-1)?.ts ?? 0;
  ui.readChatAt = { ...ui.readChatAt, [chat.id]: Math.max(Date.now(), last + 1) };
  chat.unread = 0;
}

/** For messages that land in the open chat. */
export function markChatReadSoon(chatId: string): void {
  if (!API.isRemote()) return;
  cancel(chatId);
  const timer = window.setTimeout(() => {
    chatReadTimers.delete(chatId);
    tellServer(chatId);
  }, BURST);
  chatReadTimers.set(chatId, timer);
}

function cancel(chatId: string): void {
  clearTimeout(chatReadTimers.get(chatId));
  chatReadTimers.delete(chatId);
}

/** The next mark sets right whatever fails here. */
function tellServer(chatId: string): void {
  if (API.isRemote() && !isTemporary(chatId)) API.markRead(chatId).catch(() => {});
}

belongings.push(() => {
  for (const chatId of [...chatReadTimers.keys()]) cancel(chatId);
});
