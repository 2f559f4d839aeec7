/*
 * Draws the head of the page and, once voting has closed, the banner with the result. Both ask
 * `voteClosed` while drawing, so the words change with the first repaint after the deadline.
 */
import { html, join, type Markup } from '../../../core/markup/html';
import { voteClosed } from '../../../core/rules/deadlines';
import { num } from '../../../season/numbers';
import type { Overview } from '../records';

export function closedBanner({ top }: Overview): Markup | null {
  // Null stands for no banner as long as votes are taken.
  if (!voteClosed()) return null;
  // Numbered in the order in which `top` comes, without sorting here. With fewer than three places
  // the list is shorter, and with none its whole line is left out.
  const chosen = top
    .slice(0, 3)
    .map(({ name, votes }, i) => html`<span>${i + 1}. ${name} ${num(votes)} 票</span>`);
  return html`
    <section class="tv-block tv-closed">
      <div>
        <h2>投票已结榜<small>2026-12-05 12:00 截止</small></h2>
        <p>本轮人气城市投票已经结束，<b>不能再投票</b>，但人气榜、地区排名和你的投票记录都可以继续查看。</p>
        ${chosen.length > 0 && html`<p>暂列入选省份：${join(chosen, '\u3000')}</p>`}
        <p>最终入选省份与后续活动安排将在后期版本公布，敬请期待。</p>
      </div>
    </section>`;
}

/** The window of a slow train. The land slides past as the page scrolls (see open.ts). */
export function heroHTML({ season }: Overview): Markup {
  // The tag takes the season's name and falls back to the journey's title when that is empty; the
  // heading below is the same in every season.
  return html`
    <section class="tv-block tv-hero">
      <div class="tv-window" aria-hidden="true">
        <div class="tv-view"><i class="tv-far"></i><i class="tv-mid"></i><i class="tv-near"></i></div>
        <i class="tv-frame"></i>
      </div>
      <span class="tv-tag">${season.name || '跟着芷歌去旅行'}</span>
      <h1>跟着芷歌去旅行</h1>
      <p>${
        voteClosed()
          ? '人气城市投票已于 12 月 5 日 12:00 截止，感谢参与。'
          : '完成任务换取票数，为你的家乡或想去的省份投一票。'
      }</p>
    </section>`;
}
