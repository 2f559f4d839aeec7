import { WEB } from '../core/base/settings';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { navBar } from '../shell/frame/nav-bar';
import { ui } from '../shell/state/ui';
import { policyTexts } from './policy-texts';
import { RULES, rulesTab } from './rules';

export function renderRules(): Markup {
  const shown = rulesTab(ui.rulesTab);
  return html`
    <div class="page rules-page">
      ${navBar('政策与规范')}
      <div class="policy-tabs" role="tablist">
        ${Object.entries(RULES).map(([tab, title]) => chip(tab, title, tab === shown))}
      </div>
      <div class="scroll">
        <h2 class="policy-title">${RULES[shown]}</h2>
        <article class="policy-doc">${documentHTML(shown)}</article>
        <p class="policy-foot">政策内容与官网同步 · 更新日期见页首</p>
      </div>
    </div>`;
}

function chip(tab: string, title: string, isShown: boolean): Markup {
  return html`<button type="button" role="tab" class="${isShown ? 'chip active' : 'chip'}" aria-selected="${String(isShown)}" ${act('rules-tab', tab)}>${title}</button>`;
}

function documentHTML(tab: string): Markup {
  const texts = policyTexts();
  if (texts === 'coming') return COMING;
  const policy = texts === 'lost' ? undefined : texts[tab];
  if (!policy) {
    return html`<p>政策内容加载失败，请退出后重新进入，或前往官网 ${new URL(WEB).host} 查看。</p>`;
  }
  return html`<div class="policy-meta">${policy.meta}</div>${policy.html}`;
}

/** Widths of lines, in percent, in the shape of what comes. */
const LINES = [44, 0, 100, 96, 100, 62, 0, 34, 100, 98, 100, 100, 40];
const COMING = html`<div class="policy-coming" aria-label="正在加载">${LINES.map((width) => html`<i class="skel"${attr('style', `width: ${width}%`)}></i>`)}</div>`;

let chosenPolicy: Element | null = null;

/** The tabs of the policies are wider than the phone. Once for each page: then the finger may move them. */
export function showChosenPolicy(): void {
  const tab = document.querySelector<HTMLElement>('.policy-tabs .active');
  if (!tab?.parentElement || tab === chosenPolicy) return;
  chosenPolicy = tab;
  const row = tab.parentElement;
  row.scrollLeft = tab.offsetLeft - (row.clientWidth - tab.offsetWidth) / 2;
}
