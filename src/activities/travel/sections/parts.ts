import { html, type Markup } from '../../../core/markup/html';
import { barWidth } from '../standings';

export function block(
  name: string,
  title: string,
  note: string,
  content: Markup | readonly Markup[],
): Markup {
  return html`
    <section class="tv-block ${name}">
      <div class="tv-block-head"><h2>${title}</h2><small>${note}</small></div>
      ${content}
    </section>`;
}

/** A region's name in one sign, or in the few that the server has for it. */
export function seal(short: string): Markup {
  return html`<span class="tv-seal ${short.length > 1 && 'is-long'}" aria-hidden="true">${short || '旅'}</span>`;
}

export function bar(value: number, most: number): Markup {
  return html`<span class="tv-bar"><u style="width: ${barWidth(value, most)}%"></u></span>`;
}
