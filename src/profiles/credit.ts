import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import type { User } from '../core/records';
import { LOW_SCORE } from '../core/rules/standing';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';

interface Band {
  /** The score from which it begins. */
  from: number;
  label: string;
  text: string;
}

const BANDS: readonly Band[] = [
  {
    from: 90,
    label: '信誉良好',
    text: '近期没有违规记录，社区互动、发帖与私信均可正常使用，等级上限不受额外限制。',
  },
  {
    from: 75,
    label: '信誉正常',
    text: '近期有少量扣分或处罚记录，可以正常使用社区；建议遵守规则并保持活跃，信誉会随无违规时间逐步恢复。',
  },
  {
    from: 50,
    label: '信誉受限',
    text: '信誉分偏低，视频发布与部分互动会受到限制；可在安全中心查看扣分明细并提交申诉。',
  },
];

const LOWEST: Band = {
  from: 0,
  label: '信誉较差',
  text: '信誉分较低，账号处于高风险状态，发帖、评论、私信等功能可能受限；请在安全中心查看处罚记录并申诉。',
};

function bandOf(score: number): Band {
  return BANDS.find(({ from }) => score >= from) ?? LOWEST;
}

function within(score: number): number {
  return Math.min(100, Math.max(0, score));
}

/** The way to what a member's score means. It may still be on its way. */
export function creditHTML(uid: string, { securityScore }: User): Markup {
  const score = securityScore === undefined ? null : within(securityScore);
  const isLow = score !== null && score < LOW_SCORE;
  return html`
    <button type="button" class="hero-credit${isLow && ' low'}"${act('credit-info', uid)}${attr('data-score', score ?? '')}>
      <i>信</i>
      <span><b>信誉分 ${score ?? '—'}</b><small>${score === null ? '资料加载中' : '查看详情'}</small></span>
      <em>${score === null ? '加载中' : bandOf(score).label}</em>
    </button>`;
}

export function explainCredit(sent: string | undefined): void {
  if (!sent?.trim()) {
    toast('信誉分资料还在加载，请稍后再试');
    return;
  }
  const score = within(Number(sent));
  const { label, text } = bandOf(score);
  openDialog({
    title: '信誉分详情',
    html: html`
      <div class="credit-score${score < LOW_SCORE && ' low'}"><b>${score}</b><span>/ 100</span><em>${label}</em></div>
      <p class="credit-text">${text}</p>
      <p class="hint">信誉分与安全分同源，综合近期处罚、风控与安全邮箱状态计算；处罚期间不会通过签到、互动等其他途径恢复。</p>`,
    okText: '知道了',
    cancelText: '',
  });
}
