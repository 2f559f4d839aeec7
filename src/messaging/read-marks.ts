import { API } from '../core/api';
import { idMap } from '../core/base/id-map';
import { Store } from '../core/document/store';
import { belongings } from '../shell/state/belongings';
import { ui } from '../shell/state/ui';
import { noteRead } from '../shell/sync/see-chat';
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
  else ui.readChatAt = idMap({ ...ui.readChatAt, [chatId]: Date.now() });
  Store.save();
  tellServer(chatId);
}

/** Waits a little, for more messages may land in the open chat. */
export function markChatReadSoon(chatId: string): void {
  if (!API.isRemote()) return;
  cancel(chatId);
  const timer = window.setTimeout(() => {
    chatReadTimers.delete(chatId);
    // What has come meanwhile into a chat that is closed was seen by nobody.
    if (!Store.findChat(chatId)?.unread) tellServer(chatId);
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
