import { G } from '../../core/base/app';
import { idMap } from '../../core/base/id-map';
import { Store } from '../../core/document/store';
import type { Chat } from '../../core/records';
import { ui } from '../state/ui';
import { openChatId } from '../state/where';

/** The member looks at the chat: everything in it is read, and the phone need not tell of it. */
export function seeChat(chat: Chat): void {
  G.clearNativeNotify?.();
  noteRead(chat);
  G.markChatReadSoon?.(chat.id);
}

/**
 * The mark on this phone. It is a time of the server's, whose lists it is compared with: the phone's own
 * clock may be minutes off, and would then call unread what was read, or the other way round.
 */
export function noteRead(chat: Chat): void {
  const last = chat.messages.findLast(({ local, failed }) => !local && !failed);
  ui.readChatAt = idMap({ ...ui.readChatAt, [chat.id]: (last?.ts ?? 0) + 1 });
  chat.unread = 0;
}

/** Whoever comes back to the app sees the chat that was left open. */
export function seeOpenChat(): void {
  const chat = Store.findChat(openChatId());
  if (!chat) return;
  seeChat(chat);
  Store.save();
}
