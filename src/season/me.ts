/*
 * Gives the member's id and name from the store, never empty.
 */
import { Store } from '../core/document/store';
import { ui } from '../shell/state/ui';

export function myUid(): string {
  return Store.get().me.uid || 'me';
}

export function myName(): string {
  return Store.get().me.name || (ui.guest ? '旅人' : '同好');
}
