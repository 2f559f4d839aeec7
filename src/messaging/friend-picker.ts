import { Store } from '../core/document/store';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { avatarHTML } from '../shell/members/avatar';

/** How high a row is before it has been on the screen. */
export const ROW_HEIGHT = 68;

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
