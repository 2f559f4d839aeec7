import { G } from '../core/app';
import type { Chat } from '../core/records';
import { Store } from '../core/store';
import { ui } from './ui';

/** The member looks at the chat: everything in it is read, and the phone need not tell of it. */
export function seeChat(chat: Chat): void {
  G.clearNativeNotify?.();
  chat.unread = 0;
  ui.readChatAt = { ...ui.readChatAt, [chat.id]: Date.now() };
  G.markChatReadSoon?.(chat.id);
}

/** Whoever comes back to the app sees the chat that was left open. */
export function seeOpenChat(): void {
  const chat = ui.view === 'chat' ? Store.findChat(ui.chatId) : null;
  if (!chat) return;
  seeChat(chat);
  Store.save();
}
