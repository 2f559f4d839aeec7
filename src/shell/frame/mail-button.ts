import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { ui } from '../state/ui';

export function mailUnread(): number {
  if (!API.isRemote()) return Store.mailUnread();
  return ui.mails?.filter((mail) => !mail.read).length ?? 0;
}

/** The way into the mailbox, at the head of several pages. */
export function mailButton(): Markup {
  return html`<button type="button" class="mail-btn"${act('mail')} aria-label="邮箱">${icon('mail')}${mailUnread() > 0 && html`<span class="red-dot"></span>`}</button>`;
}
