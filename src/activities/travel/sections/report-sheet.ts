/*
 * Draws the dialog for reporting one postcard: the beginning of its text, a button for each reason
 * and one to cancel. Pressing a reason is the whole answer, as there is no separate button to send
 * it.
 */
import { cut } from '../../../core/base/text';
import { attr, html, type Markup } from '../../../core/markup/html';
import { reportReasons } from '../../../core/rules/report-reasons';
import { use } from '../controls';
import type { Postcard } from '../records';
import { state } from '../state';

export function reportSheet({ id, text }: Postcard): Markup {
  // The name must match the one `submitReport` sets. While it stands, the reasons and the cancel
  // button are disabled together.
  const isBusy = state.acting.has(`report:${id}`);
  return html`
    <div class="tv-report-mask">
      <div class="tv-report" role="dialog" aria-modal="true" aria-label="举报留言">
        <h3>举报这条留言</h3>
        <blockquote>${cut(text, 120)}</blockquote>
        <div class="tv-reasons">${reportReasons('travel_msg').map(
          (reason) =>
            html`<button type="button" class="btn"${use('data-tv-reason', reason)} ${attr('disabled', isBusy)}>${reason}</button>`,
        )}</div>
        <small>提交后后台会核实处理；同一留言只能举报一次。</small>
        <button type="button" class="btn quiet"${use('data-tv-report-cancel')} ${attr('disabled', isBusy)}>取消</button>
      </div>
    </div>`;
}
