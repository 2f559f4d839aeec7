import { html, type Markup } from '../../../core/markup/html';
import { use } from '../controls';
import { LEAD, LEGEND, SECTIONS } from '../rules-text';

export const rulesBody = (): Markup => html`<div class="bd-page">
    <h2>扫雷 · 和芷歌比快</h2>${RULES}
  </div>
  <button type="button" class="btn wide" ${use('back')}>返回</button>`;

/** Over a race, which goes on beneath it. */
export const rulesCard = (): Markup => html`
  <div class="bd-mask" id="mineRules"><div class="bd-modal bd-rule" role="dialog" aria-modal="true" aria-label="扫雷规则">
    <h3>扫雷规则</h3>
    <div class="bd-rule-body" tabindex="0">${RULES}</div>
    <button type="button" class="btn ghost" ${use('close-rules')}>收起规则</button>
  </div></div>`;

const SIGNS = html`<div class="mi-legend">${LEGEND.map(
  ([sign, look, text]) => html`<div><i class="${look}">${sign}</i>${text}</div>`,
)}</div>`;

const RULES = html`<p>${LEAD}</p>${SECTIONS.map(
  ({ title, text }) =>
    html`<h4>${title}</h4>${text?.map((words) => html`<p>${words}</p>`) ?? SIGNS}`,
)}`;
