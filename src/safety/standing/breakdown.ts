/*
 * Explains a score in two forms: a list of its parts and a one-sentence note. Both prefer concrete
 * deductions, then a cap imposed by a restriction, then a general sentence that depends on whether
 * the score is below 100. The block puts the list beside the level, coloured by score, with a
 * button to the full record.
 */
import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import type { Security } from '../../core/records';
import { secScoreColor } from './bands';

/**
 * A gain gets a plus sign; a loss already carries its minus and zero stays bare.
 */
export function signed(value: number): string {
  return value > 0 ? `+${value}` : String(value);
}

/** A restriction may hold the score below what the account has earned. */
function ceiling({ score, scoreCap, scoreBeforeCap }: Security) {
  const cap = scoreCap || 100;
  // A missing or zero cap counts as 100 and so holds nothing. With score 90, cap 90 and 100 before
  // the cap, the score is held and 100 is named as earned.
  return { isHeld: score < 100 && cap < 100, cap, earned: scoreBeforeCap || score };
}

function secBreakdownHTML(sec: Security): Markup {
  if (sec.breakdown?.length) {
    return html`${sec.breakdown.map(
      ({ label, value, detail }) => html`
        <div><b>${label}</b><span class="${value < 0 ? 'neg' : 'pos'}">${signed(value)}</span><small>${detail}</small></div>`,
    )}`;
  }
  const { isHeld, cap, earned } = ceiling(sec);
  const words = isHeld
    ? `当前没有新的扣分项；分数为受限封顶 ${cap} 分（未受限应为 ${earned} 分），解除限制后自动恢复原分。`
    : sec.score < 100
      ? '当前没有仍在计分的扣分项；分数为历史累计或已移出计分。'
      : '当前没有扣分项，保持正常活跃即可。';
  return html`<div><small>${words}</small></div>`;
}

/** Days without activity from which the score sinks. */
const INACTIVE = 30;

/** Why the score is what it is, in one sentence. */
export function secScoreNoteText(sec: Security): string {
  const { breakdown = [], inactivityDays = 0, inactivityPenalty } = sec;
  // Inactivity is left out here because it is added below in days instead of points; otherwise it
  // would appear twice. A penalty of -10 and 30 inactive days give two parts joined by a
  // semicolon.
  const lost = breakdown
    .filter(({ key, value }) => value < 0 && key !== 'inactivity')
    .map(({ label, value }) => `${label} ${value}`);
  if (inactivityPenalty && inactivityDays >= INACTIVE) {
    lost.push(`不活跃 ${inactivityDays} 天，最多只压到 85 分`);
  }
  // Any deduction ends the note here, so a cap is not mentioned beside it.
  if (lost.length) {
    return `${lost.join('；')}。处罚满 180 天会自动移出计分，申诉通过可立即恢复对应分数。`;
  }
  const { isHeld, cap, earned } = ceiling(sec);
  if (isHeld) {
    return `当前分数为受限封顶 ${cap} 分（未受限应为 ${earned} 分）；解除限制后上限消失，自动恢复原分。`;
  }
  return sec.score < 100
    ? '当前没有仍在计分的扣分项；历史扣分已移出计分或已恢复。'
    : '当前没有扣分项。绑定安全邮箱、保持活跃、遵守社区规则就能维持高分。';
}

export function secBreakdownBlockHTML(sec: Security): Markup {
  return html`
    <section class="sec-card">
      <div class="sec-top">
        <div><b>本次安全分构成</b><small>每一分都有来源，不是固定不变的</small></div>
        <b style="color:${secScoreColor(sec.score)}">${sec.level}</b>
      </div>
      <div class="sec-list">${secBreakdownHTML(sec)}</div>
      <button type="button" class="btn small ghost" ${act('security-flow')}>查看安全分流水</button>
    </section>`;
}
