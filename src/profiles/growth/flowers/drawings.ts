import { html, type Markup } from '../../../core/markup/html';

const FLOWER = html`<i class="fl-flower" aria-hidden="true">❀</i>`;

export function flowersIcon(count = 1): Markup {
  return html`${Array.from({ length: count }, () => FLOWER)}`;
}
