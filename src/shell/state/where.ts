import type { Chat } from '../../core/records';
import { ui } from './ui';
import type { Tab, View } from './views';

// Where the member is. What several places ask of the open page by name is answered here once.

/** `ui.chatId` names a chat also after it was left. */
export function openChatId(): string | null {
  return ui.view === 'chat' ? ui.chatId : null;
}

export function isOpenChat({ id }: Pick<Chat, 'id'>): boolean {
  return openChatId() === id;
}

/** Somebody looks at it. An open chat goes on being open while the phone is put away. */
export function isWatchedChat(chat: Pick<Chat, 'id'>): boolean {
  return isOpenChat(chat) && !document.hidden;
}

export function isOpenPost(postId: string | null): boolean {
  return ui.view === 'postDetail' && ui.postId === postId;
}

export function isAtSignIn({ view }: { view: View } = ui): boolean {
  return view === 'auth';
}

/** Not inside yet: who signs up is shown around before they see anything else. */
export function isAtDoor(): boolean {
  return isAtSignIn() || ui.view === 'tutorial';
}

/** Where the app begins, and where the back key leads in the end. A guest has no messages. */
export function home(): Tab {
  return ui.guest ? 'community' : 'messages';
}
