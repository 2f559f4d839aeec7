import { act } from '../../core/markup/act';
import { type Child, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';

/** The head of a page that lies on another one. */
export function navBar(title: string, control?: Child, about?: string): Markup {
  const heading = html`<h1 class="nav-title${!about && ' nav-mid'}">${title}</h1>`;
  return html`
    <header class="nav">
      <button type="button" class="icon-btn"${act('go-back')} aria-label="返回">${icon('back')}</button>
      ${about ? html`<div class="nav-mid">${heading}<span class="nav-sub">${about}</span></div>` : heading}
      ${control}
    </header>`;
}
