import { attr, html, type Markup } from '../../../core/markup/html';
import { use } from '../controls';
import type { Feedback } from '../records';
import { isLastRun, state } from '../state';
import { catName, letter } from '../words';

/** So many questions fill the bar of a run. */
const LONGEST = 50;

export function playScreen(): Markup {
  const { current, data } = state;
  if (!current) return html``;
  const { number, cat, q, opts } = current;
  const made = Math.min(100, Math.max(0, ((number - 1) / LONGEST) * 100));
  return html`
    <div class="qz-steps">
      <div class="qz-steps-top"><b>${catName(cat)}</b><span>第 ${number} 题 · 目前答对 ${data?.attempt?.score ?? 0} 题</span></div>
      <div class="qz-bar"><i id="qzProg" style="width: ${made}%"></i></div>
    </div>
    <div class="qz-timer" id="qzTimer" role="timer">15</div>
    <div class="qz-question"><small>单选题 · ${catName(cat)}</small><p>${q}</p></div>
    <div class="qz-options" id="qzOptions">${opts.map(optionHTML)}</div>
    ${feedbackLine()}
    <p class="qz-tip">答对继续；答错或超时，本轮立即结束。中途退出会先确认，确认后按错误结算。</p>`;
}

function optionHTML(words: string, i: number): Markup {
  const { choice, feedback } = state;
  return html`<button type="button" class="qz-opt ${optionState(i)}"${use('data-qz-choice', i)}${attr('disabled', feedback !== null || (choice ?? -1) >= 0)}><i>${letter(i)}</i>${words}</button>`;
}

function optionState(i: number): string {
  const { choice, feedback } = state;
  if (!feedback) return i === choice ? 'sel' : '';
  if (i === feedback.correctPos) return 'ok';
  return !feedback.ok && i === feedback.selected ? 'bad' : '';
}

function feedbackLine(): Markup {
  const { choice, feedback } = state;
  const line = (className: string, content: Markup | string) =>
    html`<div class="qz-feedback ${className}" id="qzFeedback" role="status">${content}</div>`;
  if (feedback) return line(feedback.ok ? 'good' : 'bad', feedbackHTML(feedback));
  if (choice === null) return line('', '');
  return line('pending', choice < 0 ? '时间到，正在结算…' : '已选择，正在判定…');
}

function feedbackHTML({ ok, timedOut, correctPos, correctText }: Feedback): Markup {
  const { data } = state;
  const isDayOver = (timedOut || !ok) && (!data || isLastRun(data.today));
  return html`
    <b>${timedOut ? '时间到 · 答题结束' : ok ? '答对了 · 下一题' : '答错了 · 答题结束'}</b>
    <small>正确答案：${letter(correctPos)}. ${correctText}</small>
    ${isDayOver && html`<small>今天的挑战到此结束，明天再来。</small>`}`;
}
