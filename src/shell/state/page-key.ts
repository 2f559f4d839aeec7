import { pageOf } from './pages';
import { type Ui, ui } from './ui';

/** Names the shown page: two chats, posts or profiles are different pages although they share a view. */
export function pageKey(of: Ui = ui): string {
  const id = pageOf(of.view).id?.(of);
  return id ? `${of.view}|${id}` : of.view;
}
