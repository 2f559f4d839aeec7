import { html, type Markup } from '../../../core/html';
import { use } from '../controls';
import { LEAD, LEGEND, SECTIONS } from '../rules-text';

export const rulesBody = (): Markup => html`<div class="bd-page">
    <h2>扫雷 · 和芷歌比快</h2><p>${LEAD}</p>
    ${SECTIONS.map(
      ({ title, text }) =>
        html`<h4>${title}</h4>${text?.map((words) => html`<p>${words}</p>`) ?? SIGNS}`,
    )}
  </div>
  <button type="button" class="btn wide" ${use('back')}>返回</button>`;

const SIGNS = html`<div class="mi-legend">${LEGEND.map(
  ([sign, look, text]) => html`<div><i class="${look}">${sign}</i>${text}</div>`,
)}</div>`;
