import { maybePeerLowNotice } from '../shell/news/peer-notice';
import { ui } from '../shell/state/ui';
import { fetchMissingHistory } from './history';
import { syncActiveChat } from './notify';
import { markChatReadNow } from './read-marks';
import { watchChatEnd } from './stay-at-end';
import { followTyping } from './typing';
import { watchLock } from './watch-lock';

/** A chat has come up. Whatever was in it when it is left counts as read. */
export function enterChat(left: AbortSignal): void {
  const { chatId } = ui;
  syncActiveChat();
  fetchMissingHistory();
  watchChatEnd();
  followTyping(left);
  watchLock(left);
  maybePeerLowNotice(chatId);
  left.addEventListener('abort', () => {
    markChatReadNow(chatId);
    syncActiveChat();
  });
}
