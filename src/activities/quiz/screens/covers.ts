import { attr, html, type Markup } from '../../../core/markup/html';
import { use } from '../controls';
import { isLastRun, state } from '../state';

/** Lies over the quiz while a run is drawn, and takes every touch. */
export function veilHTML(): Markup {
  return html`
    <div class="qz-veil ${state.veil && 'on'}" id="qzVeil">
      <small>岚汐 · 挑战答题</small>
      <b>答对继续</b>
      <b>答错结束</b>
      <p id="qzVeilTip">正在为你抽取今天的题目…</p>
    </div>`;
}

export function exitHTML(): Markup {
  const { current, data, exiting } = state;
  const { score = 0, answered = 0 } = data?.attempt ?? {};
  const before = Math.max(0, (current?.number ?? 1) - 1);
  const isLast = !data || isLastRun(data.today);
  return html`
    <div class="qz-confirm-mask" id="qzExit">
      <div class="qz-card" role="alertdialog" aria-modal="true" aria-label="退出确认">
        <small>退出确认</small>
        <h3>退出后将按错误计算</h3>
        <p>目前答对 <b>${score}</b> 题，已作答 <b>${answered || before}</b> 题。<br>确认退出后本轮立即结束，${isLast && '今天不能重新开始，也'}不能退出后再续答。</p>
        <button type="button" class="btn btn-primary"${use('data-qz', 'stay')}${attr('disabled', exiting)}>继续答题</button>
        <button type="button" class="btn danger"${use('data-qz', 'exit')}${attr('aria-busy', exiting && 'true')}>确认退出并结算</button>
      </div>
    </div>`;
}
