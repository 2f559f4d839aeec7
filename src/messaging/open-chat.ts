import { Store } from '../core/document/store';
import { toast } from '../shell/frame/toast';
import { showMinorPeerNotice } from '../shell/news/peer-notice';
import { checkUpdate } from '../shell/news/update';
import { go } from '../shell/page/navigate';
import { noteRead } from '../shell/sync/see-chat';
import { openHistory } from './history';
import { clearNativeNotify } from './notify';

/** Opens a chat of the list. */
export function openChat(chatId: string | null): void {
  const chat = Store.findChat(chatId);
  if (!chat) return;
  if (chat.deleted) {
    chat.deleted = false;
    toast('已找回该会话');
  }
  noteRead(chat);
  Store.save();
  clearNativeNotify();
  go('chat', { chatId: chat.id });
  showMinorPeerNotice(chat);
  void openHistory(chat.id);
  setTimeout(() => checkUpdate({ force: true }), 120);
}
