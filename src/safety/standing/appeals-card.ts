/*
 * Draws the appeals card of the security page: a main button, one line for each kind shown and the
 * outcome of an earlier appeal. Counts of what is in force decide the button and the lines, while
 * the allowance for each kind decides whether its line offers an appeal. It only builds markup;
 * the buttons start appeals through the security-appeal action.
 */
import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import type { AppealKind, Security } from '../../core/records';
import { APPEAL_KINDS, APPEAL_LABELS, coveredBy, secAppealInfo } from './appeal/kinds';

/** How many restrictions of each kind are in force. */
function inForce(sec: Security): Record<AppealKind, number> {
  // Control and review count separately, so an account under both shows 2 restrictions for risk.
  return {
    risk: Number(Boolean(sec.riskControl)) + Number(Boolean(sec.riskReview)),
    mute: Number(Boolean(sec.muted)),
    restrict: coveredBy('restrict', sec.restrictions).length,
  };
}

export function secAppealsHTML(sec: Security): Markup {
  const counts = inForce(sec);
  // A count of 0 filters a kind out here, though mute and restrict still get a line below.
  const active = APPEAL_KINDS.filter((kind) => counts[kind]);
  // Risk control is rare: most members need not read of it.
  const shown = APPEAL_KINDS.filter((kind) => kind !== 'risk' || counts.risk);
  const outcome = lastOutcome(sec);
  return html`
    <section class="sec-card">
      <div class="sec-top">
        <div><b>处罚申诉</b><small>风险管控、禁言和功能受限是互相独立的处罚，可以分别申诉；风险管控只有 1 次机会，普通处罚同一处罚最多 2 次。</small></div>
      </div>
      ${wayIn(active)}
      <div class="sec-list">${shown.map((kind) => lineHTML(sec, kind, counts[kind]))}</div>
      ${outcome && html`<p class="sec-tip">${icon('shield')}${outcome}</p>`}
    </section>`;
}

/**
 * With several kinds in force the button sends 'auto', leaving the choice to the start of the
 * appeal; with one it names that kind.
 */
function wayIn([first, ...others]: readonly AppealKind[]): Markup {
  if (!first) return html`<p class="sec-tip sec-none">当前无可申诉处罚</p>`;
  return others.length
    ? html`<button type="button" class="btn btn-primary small" ${act('security-appeal', 'auto')}>选择申诉类型</button>`
    : html`<button type="button" class="btn btn-primary small" ${act('security-appeal', first)}>发起申诉</button>`;
}

function lineHTML(sec: Security, kind: AppealKind, count: number): Markup {
  const { remaining, pending } = secAppealInfo(sec, kind);
  // The order of the tests matters. A pending appeal with 0 attempts left reads as under review,
  // not as used up. Used-up attempts come before the count, so they show even with nothing in
  // force.
  const [tone, words] = pending
    ? ['pending', '审核中，请勿重复提交']
    : remaining <= 0
      ? ['muted', '本次处罚的申诉次数已用尽']
      : count
        ? ['ok', `可申诉 · 剩余 ${remaining} 次`]
        : ['plain', '当前无生效处罚'];
  return html`
    <div>
      <b>${APPEAL_LABELS[kind]}</b><span class="sec-badge ${tone}">${words}</span>
      ${count > 0 && html`<small>${count} 项限制</small>`}
      ${tone === 'ok' && html`<button type="button" class="btn small ghost" ${act('security-appeal', kind)}>去申诉</button>`}
    </div>`;
}

function lastOutcome(sec: Security): string {
  const results = APPEAL_KINDS.map((kind) => secAppealInfo(sec, kind).lastResult);
  // An upheld result of one kind hides a granted result of another, since only one sentence is
  // shown.
  if (results.includes('upheld')) return '上次申诉经复审维持原判。';
  return results.includes('granted') ? '上次申诉已通过，对应限制已解除。' : '';
}
