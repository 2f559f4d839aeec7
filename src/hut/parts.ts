import bloom from '../assets/art/hut/bloom.svg?raw';
import fridge from '../assets/art/hut/fridge.svg?raw';
import room from '../assets/art/hut/room.svg?raw';
import view from '../assets/art/hut/view.svg?raw';
import { type ActionName, act } from '../core/markup/act';
import { attr, type Child, html, type Markup, trusted } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { sceneOf } from './day/hours';

/** Drawings that take their colours from the hour, so they stand in the page itself. */
const drawing = (svg: string): Markup => trusted(svg.slice(svg.indexOf('<svg')).trim());
export const ROOM: Markup = drawing(room);
export const VIEW: Markup = drawing(view);
export const FRIDGE: Markup = drawing(fridge);

/** The flower of the bond, with its first heads open. */
export function bloomHTML(heads: number): Markup {
  let count = 0;
  const open = () => `<g class="${count++ < heads ? 'on' : ''}">`;
  return drawing(bloom.replace(/<g class="\w*">/g, open));
}

/** The light of the hour, for every page of the hut. */
export function lightNow(): string {
  return `zhiri-${sceneOf(new Date().getHours())}`;
}

interface Head {
  title: string;
  sub: Child;
  /** Where the arrow leads, and what it is called. */
  back: readonly [ActionName, string];
  /** What stands beside the title. */
  side?: Markup;
  /** What sheets know the page by, beside what all of them share. */
  cls?: string;
}

/** A page of the hut other than the room itself. */
export function paneHTML({ title, sub, back, side, cls = '' }: Head, ...content: Child[]): Markup {
  const [action, label] = back;
  return html`
    <div class="page zhiri-page zhiri-pane-page ${cls} ${lightNow()}">
      <header class="nav">
        <button type="button" class="icon-btn"${act(action)} aria-label="${label}">${icon('back')}</button>
        <div class="nav-mid"><h1 class="nav-title">${title}</h1><span class="nav-sub">${sub}</span></div>
        ${side ?? html`<span></span>`}
      </header>
      ${content}
    </div>`;
}

/** What she wrote by hand keeps its lines, the empty ones too. */
export function paragraphs(text: string, lineHTML: (line: string) => Child = String): Markup[] {
  return text
    .split('\n')
    .map((line) => (line ? html`<p>${lineHTML(line)}</p>` : html`<p class="blank"></p>`));
}

/** Food, coins and small signs, as we draw them. */
export function sign(char: string): Markup {
  return html`<i class="zhiri-sign">${char}</i>`;
}

/** Filled to a part between 0 and 1. */
export function barHTML(part: number): Markup {
  const percent = Math.round(Math.min(1, Math.max(0, part)) * 100);
  return html`<i class="zhiri-bar"><i${attr('style', `width:${percent}%`)}></i></i>`;
}

export function coinBadge(coins: number): Markup {
  return html`<span class="zhiri-coin">🪙 ${coins}</span>`;
}

/** An action whose control carries a key instead of an id. */
export function keyed(name: ActionName, key: string): Markup {
  return html`${act(name)}${attr('data-key', key)}`;
}
