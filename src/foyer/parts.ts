import { type ActionName, act } from '../core/markup/act';
import { attr, type Child, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';

/** A way in: one brush character, its name and a line about it. */
export interface Entry {
  glyph: string;
  name: string;
  about: string;
  action: ActionName;
  badge?: () => Markup;
}

export function tileHTML({ glyph, name, about, action, badge }: Entry): Markup {
  return html`
    <button type="button" class="hub-tile"${act(action)}>
      <span class="glyph" aria-hidden="true">${glyph}</span>${badge?.()}<b>${name}</b><small>${about}</small>
    </button>`;
}

export interface Row {
  /** Stands before the name: an icon or a brush character. */
  sign?: Markup;
  name: string;
  about?: string;
  value?: Child;
  control: Markup;
  /** Where the hairline above it begins. */
  rule?: string;
  className?: string;
}

export function rowHTML({ sign, name, about, value, control, rule, className }: Row): Markup {
  return html`
    <button type="button" class="row${className && ` ${className}`}"${control}${attr('style', rule && `--rule: ${rule}`)}>
      ${sign}
      <span class="row-main"><b>${name}</b>${about && html`<small>${about}</small>`}</span>
      ${value && html`<span class="row-val">${value}</span>`}${icon('chevronRight', 'chev')}
    </button>`;
}

export function headHTML(kicker: string, title: string): Markup {
  return html`<header class="page-head"><div><span class="kicker">${kicker}</span><h1>${title}</h1></div></header>`;
}
