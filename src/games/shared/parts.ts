import { type Child, html, type Markup } from '../../core/markup/html';
import { info } from '../../hut/coins/wallet';
import type { Result } from './daily-coins';

/**
 * What the games' screens have in common. A `control` is the attributes that name a button's action.
 */
const HER_FACE = 'img/zhiri-zhige.jpg';

function herFace(): Markup {
  return html`<span class="bd-face"><img src="${HER_FACE}" alt=""></span>`;
}

/** Her words beside the board. A new line is an element of its own, which comes in softly. */
export function sayBox(
  id: string,
  words: string,
  caption?: string,
  { name = '芷歌', look = '' }: { name?: string; look?: string } = {},
): Markup {
  return html`
    <div class="bd-say ${look}">
      ${herFace()}
      <div class="bd-words" aria-live="polite">
        <span class="bd-who"><b>${name}</b>${caption && html`<small>${caption}</small>`}</span>
        <p id="${id}" class="pop" data-key="${words}">${words}</p>
      </div>
    </div>`;
}

export interface Button {
  label: Child;
  control: Markup;
}

function button(look: string, { label, control }: Button): Markup {
  return html`<button type="button" class="btn ${look}" ${control}>${label}</button>`;
}

interface Ask {
  id: string;
  title: string;
  text: Child;
  no: Button;
  yes: Button;
  /** The careful answer is the one to take. */
  wantsNo?: boolean;
  /** What a touch beside the two answers does. */
  beside?: Markup;
}

/** A question at the foot of the layer; the board above it stays in sight. */
export const askSheet = (ask: Ask): Markup => question(ask, 'ch-sheet');

/** A question that has to be answered before anything else. */
export const askCard = (ask: Ask): Markup => question(ask, '');

function question({ id, title, text, no, yes, wantsNo, beside }: Ask, place: string): Markup {
  const [first, second] = wantsNo ? ['btn-primary', ''] : ['', 'btn-primary'];
  return html`
    <div class="bd-mask ${place}" id="${id}">
      <div class="bd-modal" role="dialog" aria-modal="true" aria-label="${title}" ${beside}>
        <h3>${title}</h3>
        <p>${text}</p>
        <div class="bd-acts">${button(first, no)}${button(second, yes)}</div>
      </div>
    </div>`;
}

/** The head of a game: the way back, what this is, and the coins of the hut if it pays any. */
export function gameHead(head: {
  /** Of the ids: "ch" makes chTitle, chSub and chCoin. */
  prefix: string;
  back: Markup;
  title: string;
  sub: string;
  more?: Child;
  /** In the place of the coins. */
  end?: Child;
}): Markup {
  const { prefix, back, title, sub, more } = head;
  const { end = html`<span class="bd-coin" id="${prefix}Coin">🪙 ${info().coins}</span>` } = head;
  return html`
    <header class="nav bd-head">
      <button type="button" class="bd-back" ${back} aria-label="返回">‹</button>
      <div class="nav-mid">
        <b class="nav-title" id="${prefix}Title">${title}</b><span class="nav-sub" id="${prefix}Sub">${sub}</span>
      </div>
      <div class="bd-head-end">${more}${end}</div>
    </header>`;
}

/** A row that leads on; `go` says what it shows. */
export function goRow(control: Markup, title: string, text: string, go = '查看 ›'): Markup {
  return html`
    <button type="button" class="row" ${control}>
      <span class="row-main"><b>${title}</b><small>${text}</small></span><span class="bd-go">${go}</span>
    </button>`;
}

/** How a game went: its moon, what was earned, and where to go from here. */
export function resultCard(card: {
  id: string;
  result: Result;
  title: string;
  text: Child;
  meta: Child;
  /** What else there is to tell. */
  facts?: Child;
  /** The rows of the reward, and the button that claims it: it comes before another game. */
  coins?: Child;
  /** A cross at the corner; without it one of the buttons leads back to the board. */
  close?: Markup;
  again: Button;
  others: readonly Button[];
}): Markup {
  return html`
    <div class="bd-mask" id="${card.id}">
      <div class="bd-modal bd-result" role="dialog" aria-modal="true" aria-label="${card.title}">
        <div class="bd-result-art ${card.result}"></div>
        ${card.close && html`<button type="button" class="bd-close" aria-label="关闭" ${card.close}>×</button>`}
        <h3 class="${card.result}">${card.title}</h3>
        <p>${card.text}</p>
        <p class="bd-meta">${card.meta}</p>
        ${card.facts}${card.coins}
        <div class="bd-acts">
          ${button(card.coins ? 'ghost' : 'btn-primary', card.again)}${card.others.map((other) => button('quiet', other))}
        </div>
      </div>
    </div>`;
}

/** What a result card says of coins: each row has a name and a value. */
export function rewardRows(rows: readonly (readonly [name: string, value: Child])[]): Markup {
  return html`
    <div class="bd-reward">${rows.map(([name, value]) => html`<div>${name}${value}</div>`)}</div>`;
}

export const RESULT_SIGNS: Readonly<Record<Result, string>> = { win: '胜', lose: '负', draw: '和' };

export const resultMark = (result: Result): Markup =>
  html`<span class="bd-mark ${result}">${RESULT_SIGNS[result]}</span>`;

/** A finished game in a list of records. */
export function recordRow(row: {
  result: Result;
  title: string;
  when: string;
  facts: readonly string[];
  /** The last words: whether there is more to see. */
  more: Child;
  control: Markup;
}): Markup {
  return html`
    <button type="button" class="row bd-record" ${row.control}>
      ${resultMark(row.result)}
      <span class="row-main">
        <span class="bd-title"><b>${row.title}</b><span class="bd-when">${row.when}</span></span>
        <span class="bd-played">${row.facts.map((fact) => html`<span>${fact}</span>`)}${row.more}</span>
      </span>
    </button>`;
}

export interface Level {
  key: string;
  label: string;
  text: string;
  tag?: string;
}

/** The more light its moon has, the stronger she plays. */
export function levelButton({ key, label, text, tag }: Level, control: Markup): Markup {
  return html`
    <button type="button" class="bd-level ${key}" ${control}>
      <span class="row-main"><b>${label}</b>${tag && html`<span class="bd-tag">${tag}</span>`}<small>${text}</small></span>
    </button>`;
}
