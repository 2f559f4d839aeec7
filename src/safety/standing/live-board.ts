import { Store } from '../../core/document/store';
import { html, type Markup } from '../../core/markup/html';
import type { SecurityStats } from '../../core/records';
import { ui } from '../../shell/state/ui';

const COUNTERS: readonly [key: keyof SecurityStats, label: string, caption: string][] = [
  ['registerBlocks', '注册拦截', '累计拦截注册账号'],
  ['contentBlocks', '内容处置', '累计处置违规内容'],
  ['waterArmyBans', '水军封禁', '设备关联批量账号'],
  ['reports', '累计举报', '用户举报进入审核'],
  ['handled', '已处置', '举报已核实处理'],
  ['pendingReview', '待审内容', '风控拦截待复核'],
];

/** What the whole community has done against abuse. Until it is known: what was known last. */
export function secLiveBoardHTML(): Markup {
  const stats = ui.securityStats ?? Store.get().securityStats;
  return html`
    <section class="sec-board">
      <div class="sec-board-head">REAL-TIME DEFENSE · 实时防护体系<span>实时</span></div>
      <div class="sec-cells">
        ${COUNTERS.map(
          ([key, label, caption]) => html`
            <div><small>${label}</small><b data-secstat="${key}">${stats?.[key] ?? 0}</b><small>${caption}</small></div>`,
        )}
      </div>
      <div class="sec-flow" aria-hidden="true"><span>账号</span><i></i><span>设备</span><i></i><span>内容</span><i></i><span>处置</span></div>
      <div class="sec-run">风险模型在线<i></i>实时拦截中</div>
      <footer>累计数字只增不减，账号解封后也不会回退 · 仅展示平台计数，不展示任何个人信息</footer>
    </section>`;
}
