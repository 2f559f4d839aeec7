import { type Child, html, type Markup } from '../../core/html';
import type { Result } from './daily-coins';

/**
 * What the games' screens have in common. A `control` is the attributes that name a button's action.
 */
const HER_FACE = 'img/zhiri-zhige.jpg';

export function herFace(): Markup {
  return html`<span class="bd-face"><img src="${HER_FACE}" alt=""></span>`;
}

/** Her words beside the board; the line changes in the element with this id. */
export function sayBox(id: string, words: string, caption?: string): Markup {
  return html`
    <div class="bd-say">
      ${herFace()}
      <div class="bd-words">
        <span class="bd-who"><b>芷歌</b>${caption && html`<small>${caption}</small>`}</span>
        <p id="${id}" aria-live="polite">${words}</p>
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

/** A question at the foot of the layer; the board above it stays in sight. */
export function askSheet(ask: {
  id: string;
  title: string;
  text: Child;
  no: Button;
  yes: Button;
}): Markup {
  return html`
    <div class="bd-mask ch-sheet" id="${ask.id}" ${ask.no.control}>
      <div class="bd-modal" role="dialog" aria-modal="true" aria-label="${ask.title}">
        <h3>${ask.title}</h3>
        <p>${ask.text}</p>
        <div class="bd-acts">${button('', ask.no)}${button('btn-primary', ask.yes)}</div>
      </div>
    </div>`;
}

/** How a game went: its moon, what was earned, and where to go from here. */
export function resultCard(card: {
  id: string;
  result: Result;
  title: string;
  text: Child;
  meta: Child;
  /** The rows of the reward, and the button that claims it. */
  coins: Child;
  close: Markup;
  again: Button;
  others: readonly Button[];
}): Markup {
  return html`
    <div class="bd-mask" id="${card.id}">
      <div class="bd-modal bd-result" role="dialog" aria-modal="true" aria-label="${card.title}">
        <div class="bd-result-art ${card.result}"></div>
        <button type="button" class="bd-close" aria-label="关闭" ${card.close}>×</button>
        <h3 class="${card.result}">${card.title}</h3>
        <p>${card.text}</p>
        <p class="bd-meta">${card.meta}</p>
        ${card.coins}
        <div class="bd-acts">
          ${button('ghost', card.again)}${card.others.map((other) => button('quiet', other))}
        </div>
      </div>
    </div>`;
}

/** What a result card says of coins: each row has a name and a value. */
export function rewardRows(rows: readonly (readonly [name: string, value: Child])[]): Markup {
  return html`
    <div class="bd-reward">${rows.map(([name, value]) => html`<div>${name}${value}</div>`)}</div>`;
}

const MARKS: Record<Result, string> = { win: '胜', lose: '负', draw: '和' };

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
      <span class="bd-mark ${row.result}">${MARKS[row.result]}</span>
      <span class="row-main">
        <span class="bd-title"><b>${row.title}</b><span class="bd-when">${row.when}</span></span>
        <span class="bd-foot">${row.facts.map((fact) => html`<span>${fact}</span>`)}${row.more}</span>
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
      <span class="row-main"><b>${label}</b><small>${text}</small></span>
      ${tag && html`<span class="bd-tag">${tag}</span>`}
    </button>`;
}
