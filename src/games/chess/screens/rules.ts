import { pad } from '../../../core/base/time';
import { html, type Markup } from '../../../core/markup/html';
import { use } from '../controls';
import { LEAD, SECTIONS } from '../rules-text';

export function rulesCard(): Markup {
  return html`<div class="bd-mask" id="chModalMask"><div class="bd-modal bd-rule ch-rule-modal" role="dialog" aria-modal="true" aria-label="中国象棋规则">
    <h3>中国象棋 · 完整规则</h3>
    <div class="bd-rule-body" tabindex="0">
      <p>${LEAD}</p>
      ${SECTIONS.map(
        ({ title, ways, text }, i) => html`<h4><i>${pad(i + 1)}</i>${title}</h4>
          ${ways && html`<div class="bd-ways">${ways.map(([piece, way]) => html`<div><i>${piece}</i><span>${way}</span></div>`)}</div>`}
          ${text.map((words) => html`<p>${words}</p>`)}`,
      )}
    </div>
    <button type="button" class="btn ghost" ${use('close-modal')}>收起规则</button>
  </div></div>`;
}
