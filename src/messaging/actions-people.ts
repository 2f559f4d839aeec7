import { Store } from '../core/document/store';
import type { ActionTable } from '../core/markup/act';
import { openChatMenu, showChatHelp } from './chat-menu';
import { followFound } from './follow-found';
import { showNotice } from './group-notice';
import { review } from './group-requests';
import { askToJoin } from './join-group';
import { openNewChatMenu } from './new-chat';
import { createGroup, openNewGroup, togglePick } from './new-group';
import { openSearch, search } from './search';

/** The ways to new chats and groups, and what can be done with them. */
export const peopleActions = {
  'new-chat': { run: () => openNewChatMenu() },
  'add-friend': { run: () => openSearch() },
  'search-friend': { run: () => void search() },
  'do-add-friend': { run: (id) => void (id && followFound(id)) },
  'join-group': { run: (id) => askToJoin(id) },

  'new-group': { run: () => openNewGroup() },
  'group-pick': { run: (id) => togglePick(id) },
  'do-create-group': { run: () => void createGroup() },
  'group-review': { run: (id, button) => void review(id ?? '', button?.dataset.ok === '1') },

  'chat-more': { run: () => openChatMenu() },
  'dm-help': { run: () => showChatHelp() },
  'notice-detail': { run: (id) => showGroupNotice(id) },
} satisfies ActionTable;

function showGroupNotice(chatId: string | null): void {
  const chat = Store.findChat(chatId);
  if (chat) showNotice(chat);
}

type Table = typeof peopleActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
