import { html, type Markup } from '../../core/markup/html';
import type { Me, Security } from '../../core/records';
import { secScoreColor } from './bands';
import { secScoreNoteText } from './breakdown';

export function scoreCardHTML(sec: Security): Markup {
  const { score, level } = sec;
  const color = secScoreColor(score);
  return html`
    <section class="sec-card sec-score">
      <div id="secScoreRing" style="--score:${score};--sc:${color}"><span id="secScoreNum">${score}</span><small>安全分</small></div>
      <div>
        <h3>账号安全性<span id="secScoreLevel" style="color:${color}">${level}</span></h3>
        <div class="sec-meter"><div id="secMeterFill" style="width:${score}%;background:${color}"></div></div>
        <p id="secScoreNote">${secScoreNoteText(sec)}</p>
      </div>
    </section>`;
}

/** What became of the member's own reports. */
export function reportCountsHTML({ reportStats }: Me): Markup {
  const { total = 0, success = 0, pending = 0 } = reportStats ?? {};
  return html`
    <div id="secStatsBlock" class="sec-stats">
      <div><b>${total}</b>累计举报</div>
      <div class="ok"><b>${success}</b>举报成功</div>
      <div class="pending"><b>${pending}</b>审核中</div>
    </div>`;
}
