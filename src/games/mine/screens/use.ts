import { attr, html, type Markup } from '../../../core/html';

/** Makes an element a control of the game. */
export const use = (name: string): Markup => attr('data-mi', name);

/** One that needs to know which: `data-d` a level, `data-m` a mode, `data-i` the number of a record. */
export const useWith = (name: string, key: 'd' | 'm' | 'i', value: string | number): Markup =>
  html`${use(name)}${attr(`data-${key}`, value)}`;
