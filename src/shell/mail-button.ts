import { act } from '../core/act';
import { html, type Markup } from '../core/html';
import { icon } from '../core/icons';
import { mailUnread } from './readers';

/** The way into the mailbox, at the head of several pages. */
export function mailButton(): Markup {
  return html`<button type="button" class="mail-btn"${act('mail')} aria-label="邮箱">${icon('mail')}${mailUnread() > 0 && html`<span class="red-dot"></span>`}</button>`;
}
