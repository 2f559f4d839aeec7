import { html, type Markup, NOTHING } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';

/** What the operator looks for in a list, by its tab. */
const sought = new Map<string, string>();

/** Fewer rows are seen at a glance. */
const MANY = 20;

export function findField(tab: string, rows: number, hint: string): Markup {
  if (rows <= MANY && !sought.get(tab)) return NOTHING;
  return html`
    <label class="search adm-find">${icon('search')}<input id="admFind" type="search" enterkeyhint="search" autocomplete="off"
      autocapitalize="off" spellcheck="false" placeholder="${hint}" value="${sought.get(tab)}"></label>`;
}

export function look(tab: string, words: string): void {
  sought.set(tab, words);
}

/** Whether one of the texts holds what is looked for. */
export function finder(tab: string): (...texts: (string | undefined)[]) => boolean {
  const words = (sought.get(tab) ?? '').trim().toLowerCase();
  return (...texts) => !words || texts.some((one) => one?.toLowerCase().includes(words));
}
