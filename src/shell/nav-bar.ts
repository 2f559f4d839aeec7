import { act } from '../core/act';
import { type Child, html, type Markup } from '../core/html';
import { icon } from '../core/icons';

/** The head of a page that lies on another one. */
export function navBar(title: string, control?: Child): Markup {
  return html`
    <header class="nav">
      <button type="button" class="icon-btn"${act('go-back')} aria-label="返回">${icon('back')}</button>
      <h1 class="nav-title nav-mid">${title}</h1>
      ${control}
    </header>`;
}
