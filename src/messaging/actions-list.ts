import type { ActionTable } from '../core/markup/act';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { closeFollowCard } from './follow-card';

/** What the list of chats itself offers. */
export const listActions = {
  'clear-search': { run: () => clearSearch() },
  'follow-card-close': { run: (id) => closeFollowCard(id) },
} satisfies ActionTable;

type Table = typeof listActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}

function clearSearch(): void {
  ui.search = '';
  render();
}
