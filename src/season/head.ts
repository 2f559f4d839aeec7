import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { use } from './controls';

/** The head of a pane. Its arrow closes the overlay. */
export function head(title: string, subtitle: string, tag = ''): Markup {
  return html`
    <header class="sv-head">
      <button type="button" class="sv-back"${use('data-sv-close')} aria-label="返回">${icon('back')}</button>
      <div class="sv-head-tx"><b>${title}</b><small>${subtitle}</small></div>
      ${tag && html`<span class="sv-head-tag">${tag}</span>`}
    </header>`;
}
