import type { ActionTable } from '../core/act';
import { render } from '../shell/render';
import { ui } from '../shell/ui';
import { closeFollowCard } from './follow-card';
import { followFound } from './follow-found';
import { review } from './group-requests';
import { askToJoin } from './join-group';
import { openNewChatMenu } from './new-chat';
import { createGroup, openNewGroup, togglePick } from './new-group';
import { openSearch, search } from './search';

/** What the list of chats offers, and the ways to new chats and groups. */
export const listActions = {
  'new-chat': { run: () => openNewChatMenu() },
  'clear-search': { run: () => clearSearch() },
  'follow-card-close': { run: (id) => closeFollowCard(id) },

  'add-friend': { run: () => openSearch() },
  'search-friend': { run: () => void search() },
  'do-add-friend': { run: (id) => void followFound(id) },
  'join-group': { run: (id) => askToJoin(id) },

  'new-group': { run: () => openNewGroup() },
  'group-pick': { run: (id) => togglePick(id) },
  'do-create-group': { run: () => void createGroup() },
  'group-review': { run: (id, button) => void review(id, button?.dataset.ok === '1') },
} satisfies ActionTable;

type Table = typeof listActions;
declare module '../core/act' {
  interface ActionRegistry extends Table {}
}

function clearSearch(): void {
  ui.search = '';
  render();
}
