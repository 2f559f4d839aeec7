import { Store } from '../core/document/store';
import { go } from '../shell/navigate';
import { showMinorPeerNotice } from '../shell/peer-notice';
import { noteRead } from '../shell/see-chat';
import { toast } from '../shell/toast';
import { checkUpdate } from '../shell/update';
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
