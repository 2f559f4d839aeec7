import { API } from '../core/api';
import { mergeChatMessages } from '../core/merge-messages';
import { listOf } from '../core/read';
import { readMessage } from '../core/read-chat';
import { Store } from '../core/store';
import { render } from '../shell/render';
import { renderTabbar } from '../shell/tabbar';
import { isOpenChat } from '../shell/ui';
import { noteRead } from './read-marks';

/**
 * Fetches what the server keeps of a chat. Meanwhile the lists of chats leave its messages alone: they
 * bring the last few only, and the page would jump twice.
 */
export async function loadHistory(chatId: string): Promise<void> {
  const asked = Store.findChat(chatId);
  if (!asked) return;
  Object.assign(asked, { historyPending: true, historyPendingAt: Date.now() });
  let reply: unknown;
  try {
    reply = await API.messages(chatId);
  } catch {
    // The mark ages, and the lists bring what is new.
    return;
  }
  // A pull may have replaced the record, and another account have signed in.
  const chat = Store.findChat(chatId);
  if (!chat || !Array.isArray(reply)) return;
  Object.assign(chat, { historyPending: false, historyLoaded: true, historyPendingAt: 0 });
  if (reply.length) {
    chat.messages = mergeChatMessages(chat.messages, listOf(reply, readMessage));
    // Whoever has left meanwhile has not seen what came since.
    if (isOpenChat(chat)) noteRead(chat);
  }
  Store.save();
  // The page writes only what differs, which after a good start is nothing.
  if (isOpenChat(chat)) render();
  else renderTabbar();
}
