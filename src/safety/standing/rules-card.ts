import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { BANDS } from './bands';

/** How the server counts. Nothing here is computed by the app. */
export function secRulesHTML(): Markup {
  return html`
    <section class="sec-card sec-rules">
      <div class="sec-top"><div><b>安全分计算规则</b><small>基准 100 分，按近 180 天动态计算</small></div></div>
      <dl>
        <dt>扣分</dt>
        <dd>未绑安全邮箱 −10；每次处罚 −10，封禁另 −30；<b>账号进入举报风控时安全分上限 90，同设备发帖先审时上限 95</b>；后台核实 −1–20；连续 30 天以上不活跃 −2–15（最多压至 85 分）。<b>正在受处罚期间绑定邮箱，不获得安全分，仍按 −10 计算。</b></dd>
        <dt class="ok">上限</dt>
        <dd>账号/设备受限期间只是“封顶”，不是一次性扣 30/15 分：解除限制后上限消失，分数自动回到未受限时应得的分；其它真实扣分仍然保留。</dd>
        <dt class="ok">恢复</dt>
        <dd>处罚开始前已绑定安全邮箱 +10；当前无处罚时连续签到每满 3 天 +1；<b>连续 14 天（两个星期）无违规 +5</b>，每 14 天最多发放一次；处罚满 180 天自动移出；申诉通过或官方复核恢复。</dd>
      </dl>
      <table class="sec-bands">
        <tr><th>分值区间</th><th>功能状态</th></tr>
        ${BANDS.map(({ color, range, allows }) => html`<tr><td style="color:${color}">${range}</td><td>${allows}</td></tr>`)}
      </table>
      <p class="sec-tip">${icon('shield')}等级上限与安全分联动：未达优秀不能升至 LV6，未达良好不能升至 LV5。</p>
    </section>`;
}
