import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { type Child, html, type Markup } from '../core/markup/html';
import { avatarHTML } from '../shell/members/avatar';
import { nameTag, titleTag } from '../shell/members/member-tags';

/** How high a row is before it has been on the screen. */
export const ROW_HEIGHT = 72;

/** A member in a list, with what can be done at the right. Holds a badge that is a button itself. */
export function memberRow(uid: string, control: Child, more = ''): Markup {
  const user = Store.user(uid);
  return html`
    <div class="row member-row" role="button" tabindex="0"${act('open-user', uid)}>
      ${avatarHTML(user)}
      <span class="row-main">
        <b><span>${user.name || '用户'}</span>${nameTag(user)}${titleTag(user)}</b>
        <small>编号 ${user.code || '------'}${more}</small>
      </span>
      ${control}
    </div>`;
}
