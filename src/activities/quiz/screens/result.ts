import { html, type Markup, NOTHING } from '../../../core/markup/html';
import { inviteCardHTML, inviteNoticeHTML } from '../invite/card';
import type { Summary } from '../records';
import { state } from '../state';
import { endOf, fmtMs, placeOf } from '../words';
import { boardHTML } from './board';
import { go } from './parts';

export function resultScreen(): Markup {
  const { summary } = state.result ?? {};
  if (!summary) return NOTHING;
  const { score, answered, ms, rank, perfect, endReason, canStart, invite } = summary;
  const end = endOf(endReason);
  return html`
    <div class="qz-done">
      <small>TODAY · 挑战答题</small>
      <div class="qz-score"><b>${score}</b>题答对</div>
      <p>${end} · 用时 ${fmtMs(ms)}</p>
      <span class="qz-badge">${perfect ? '恭喜你完成了今日答题，全部答对' : end + (canStart ? '' : ' · 明天再来')}</span>
    </div>
    <section class="qz-paper">
      <div class="qz-figures">
        <div><b>${score}</b><small>本轮答对</small></div>
        <div><b>${answered}</b><small>本轮作答</small></div>
        <div><b>${fmtMs(ms)}</b><small>本轮用时</small></div>
      </div>
      <div class="qz-place">今日日榜 ${placeOf(rank)}<small>${chanceOf(summary)}</small></div>
    </section>
    ${canStart && go('start', '再答一次')}
    <div class="qz-two">${go('share', '分享成果', canStart)}${go('detail', '查看本轮作答与解析', true)}</div>
    <p class="qz-under">这里只显示最新一次答题的题库：本轮实际作答的题、你的答案、正确答案、解析和出处；未作答的题不再显示，解析中的重点已用颜色标出。</p>
    ${inviteCardHTML(invite)}
    ${inviteNoticeHTML()}
    ${boardHTML()}`;
}

function chanceOf({ canStart, attemptsUsed, maxAttempts }: Summary): string {
  if (!canStart) return '本轮已结束，今天次数已用完';
  const left = attemptsUsed < maxAttempts ? '还有 1 次机会' : '还有机会';
  return `本轮已结束，今天${left}`;
}
