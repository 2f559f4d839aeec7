import { html, type Markup } from '../../core/markup/html';

/** How far something has come, from 0 to 1. */
export function barHTML(part: number): Markup {
  const percent = Math.round(Math.min(1, Math.max(0, part)) * 100);
  return html`<span class="gr-bar"><i style="width: ${percent}%"></i></span>`;
}
