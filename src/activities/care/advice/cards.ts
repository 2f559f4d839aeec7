import { IS_TEST } from '../../../core/base/identity';
import { attr, html, type Markup } from '../../../core/markup/html';
import type { Taps } from '../../../shell/frame/layer';
import { use } from '../controls';
import { careIcon } from '../icons';
import { paint } from '../layer';
import { clearButton } from '../mood/card';
import { state } from '../state';
import care from '../words.json';
import { withNumbers } from './help';

interface Card {
  /** What stands in the seal of the card. */
  tag: string;
  title: string;
  line: string;
  body: Markup;
}

export function peerHTML(): Markup {
  const cards = care.peerCards.map(({ tag, title, lines, foot }, i) =>
    cardHTML('data-md-peer', String(i), {
      tag,
      title,
      line: '经验卡片 · 点击展开',
      body: html`
        <ul>${lines.map((line) => html`<li>${withNumbers(line)}</li>`)}</ul>
        ${foot && html`<p class="md-peer-foot">${foot}</p>`}`,
    }),
  );
  return html`<section><h2 class="md-title">同伴互助<small>可以参考的日常做法</small></h2>${cards}</section>`;
}

export function privacyHTML(): Markup {
  const { items, note } = care.privacy;
  const card = cardHTML('data-md-priv', '', {
    tag: '私',
    title: '各功能分别如何保存你的数据',
    line: '与隐私政策第 11 节同口径',
    body: html`
      <ul>${items.map(({ name, text, inTest }) => html`<li><b>${name}</b>：${text}${IS_TEST && inTest}</li>`)}</ul>
      <div class="md-acts">${clearButton()}</div>
      <p class="md-peer-foot">${note}</p>`,
  });
  return html`<section id="mdPrivacy"><h2 class="md-title">数据与隐私说明<small>点击展开</small></h2>${card}</section>`;
}

/** A card whose body shows while it is open. */
function cardHTML(mark: string, value: string, { tag, title, line, body }: Card): Markup {
  const isOpen = state.openCards.includes(mark + value);
  return html`
    <article class="md-peer ${isOpen && 'open'}"${attr(mark, value)}>
      <button type="button" class="md-peer-head"${use('data-md-card', mark + value)} aria-expanded="${String(isOpen)}">
        <i>${tag}</i><span><b>${title}</b><small>${line}</small></span>${careIcon('down')}
      </button>
      <div class="md-peer-body">${body}</div>
    </article>`;
}

export const adviceTaps = {
  'data-md-card'(card) {
    const { openCards } = state;
    const isOpen = openCards.includes(card);
    state.openCards = isOpen ? openCards.filter((one) => one !== card) : [...openCards, card];
    paint();
  },
} satisfies Taps;
