import { pad } from '../../../core/base/time';
import { html, type Markup } from '../../../core/markup/html';
import { quizOver } from '../../../core/rules/deadlines';
import { use } from '../controls';
import rules from './rules.json';

const CHIPS = ['答对继续', '答错结束', '每题 15 秒', '每天最多 2 次', '全题解析'];

export function hero(line: string, chips: number): Markup {
  return html`
    <div class="qz-hero is-intro">
      <small>11.28 — 12.28 · 限时活动</small>
      <h1>挑战答题</h1>
      <span class="qz-mark" aria-hidden="true">Q</span>
      <p>${line}</p>
      <div class="qz-chips">${CHIPS.slice(0, chips).map((chip) => html`<span class="qz-chip">${chip}</span>`)}</div>
    </div>`;
}

export function box(title: string, words: string): Markup {
  return html`<section class="qz-paper"><h2>${title}</h2><p>${words}</p></section>`;
}

/** Why nobody can play: it is still to come, or over. */
export function closedBox(): Markup {
  const time = '活动时间为 2026 年 11 月 28 日到 12 月 28 日';
  return quizOver()
    ? box('活动已经结束', `${time}。谢谢你来过。`)
    : box('活动还没有开始', `${time}，开始后再来。`);
}

type Command = 'login' | 'reload' | 'start' | 'result' | 'detail' | 'share';

/** The button that starts or opens something. */
export function go(command: Command, label: string, isQuiet = false): Markup {
  return html`<button type="button" class="qz-go ${isQuiet && 'quiet'}"${use('data-qz', command)}>${label}</button>`;
}

export function rulesHTML(): Markup {
  return html`
    <details class="qz-paper qz-rules" open>
      <summary><span class="qz-sum">查看活动规则<i>›</i></span></summary>
      ${rules.map(
        ({ title, detail }, i) =>
          html`<div class="qz-rule"><i>${pad(i + 1)}</i><div><b>${title}</b><small>${detail}</small></div></div>`,
      )}
      <p class="qz-note">活动时间：2026 年 11 月 28 日 — 12 月 28 日。日榜取每人当天最好的一轮；总榜按每天最好的一轮累计，同一天的两轮不会重复相加；答对题数相同再比用时。</p>
    </details>`;
}
