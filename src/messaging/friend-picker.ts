import { API } from '../core/api';
import { html, type Markup } from '../core/html';
import { icon } from '../core/icons';
import { Store } from '../core/store';
import { avatarHTML } from '../shell/avatar';
import { mutualIds } from '../shell/follow-state';
import { applyFollowers } from '../shell/followers';

/** A friend who can be ticked. */
export function pickRowHTML(uid: string, isPicked: boolean, action?: Markup): Markup {
  const user = Store.user(uid);
  return html`
    <button type="button" class="row pick-row" role="checkbox" aria-checked="${String(isPicked)}"${action}>
      ${avatarHTML(user)}
      <span class="row-main"><b>${user.name || '用户'}</b><small>编号 ${user.code || '------'}</small></span>
      <span class="pick-tick">${icon('check')}</span>
    </button>`;
}

/**
 * The account's own record names friends by their ids alone. Who is not known yet by name comes with
 * the list of followers, to which every friend belongs.
 */
export async function learnFriends(): Promise<void> {
  if (!API.isRemote() || mutualIds().every((uid) => Store.knownUser(uid)?.name)) return;
  const { token } = API;
  const reply = await API.followers().catch(() => null);
  if (reply && API.token === token) applyFollowers(reply);
}
