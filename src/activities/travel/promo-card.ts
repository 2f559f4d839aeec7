/*
 * Draws the card that invites to the journey and opens it on a tap.
 */
import { closest } from '../../core/markup/dom';
import { html, type Markup } from '../../core/markup/html';
import { voteClosed } from '../../core/rules/deadlines';
import { open } from './open';

/** Leads to the journey from any page. */
export function cardHTML(): Markup {
  return html`
    <button type="button" class="tv-card tv-promo" data-travel-open>
      <small>澄音季 · 活动</small>
      <b>跟着芷歌去旅行</b>
      <span>${
        voteClosed()
          ? '人气城市投票已于 12 月 5 日 12:00 截止'
          : '完成任务换取票数，为你的家乡或想去的省份投一票'
      }</span>
      <em>进入活动</em>
    </button>`;
}

export function bindPromoCard(): void {
  // Listening on the document reaches cards that are painted later. Call it once: each further
  // call would add another listener.
  document.addEventListener('click', (event) => {
    if (!closest(event.target, '[data-travel-open]')) return;
    event.preventDefault();
    open();
  });
}
