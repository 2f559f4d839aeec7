import { html, type Markup } from '../../../core/markup/html';

/** Four numbers side by side, each with its name. */
export const four = (
  numbers: readonly (readonly [value: string | number, name: string])[],
): Markup => html`
  <div class="mi-four">${numbers.map(([value, name]) => html`<span><b>${value}</b><small>${name}</small></span>`)}</div>`;

export const why = (title: string, text: string): Markup =>
  html`<div class="bd-why"><b>${title}</b>${text}</div>`;
