import { API } from '../core/api';
import { Store } from '../core/store';
import { ui } from './ui';

export function mailUnread(): number {
  if (!API.isRemote()) return Store.mailUnread();
  return ui.mails?.filter((mail) => !mail.read).length ?? 0;
}

/** How many members follow the account and are followed back. */
export function mutualCount(): number {
  return API.isRemote() ? (ui.mutualCount ?? 0) : Store.get().friends.length;
}
