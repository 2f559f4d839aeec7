import { API } from '../../core/api';
import { Store } from '../../core/document/store';

/** Nobody has signed in, whatever the page beneath shows. */
export function isGuest(): boolean {
  if (API.token) return false;
  const { me } = Store.get();
  return !me.uid && !me.code;
}
