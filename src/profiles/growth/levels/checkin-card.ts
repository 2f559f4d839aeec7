/*
 * Draws the check-in card of the level page from the stored streak and the state of today's
 * check-in. A flag shared by the whole module remembers whether the day was already done when the
 * page was entered, and both the button's word and the week's fresh mark depend on it.
 */
import { Store } from '../../../core/document/store';
import { act } from '../../../core/markup/act';
import { attr, html, type Markup } from '../../../core/markup/html';
import { XP_RULES } from '../../../core/rules/levels';
import { checkIn } from '../../../posts/checkin';
import { isCheckedIn } from '../../../posts/checkin-bar';
import { weekHTML } from './week';

/** Only a check-in that happens on the page is celebrated. */
let wasDone = true;

/**
 * Has to run on entering the page: entered unsigned, a later check-in finds wasDone false and its
 * day is marked new. Leaving sets it back to true, so a card drawn elsewhere marks nothing.
 */
export function watchCheckin(left: AbortSignal): void {
  wasDone = isCheckedIn();
  left.addEventListener('abort', () => {
    wasDone = true;
  });
}

export function checkinCard(level: number): Markup {
  const { streak = 0 } = Store.get().me;
  const isDone = isCheckedIn();
  // A check-in under way also disables the button, which keeps a second tap from starting another.
  const isQuiet = isDone || checkIn.isBusy();
  return html`
    <section class="gr-card sign-card">
      <div class="gr-card-head">
        <b>连续签到 ${streak} 天</b>
        <button type="button" class="btn small ${isQuiet ? 'ghost' : 'btn-primary'}"${act('checkin')}${attr('disabled', isQuiet)}>${wordOf(isDone)}</button>
      </div>
      ${weekHTML(streak, isDone, isDone && !wasDone)}
      <p>每日 +${XP_RULES.checkin} 经验；每满 7 天额外 +8，每满 14 天额外 +16；安全分只在当前无处罚时每满 3 天恢复 1 分；${nextDemand(level)}</p>
    </section>`;
}

function wordOf(isDone: boolean): string {
  if (isDone) return wasDone ? '今日已签' : '已签到';
  return checkIn.isBusy() ? '签到中…' : '签到';
}

function nextDemand(level: number): string {
  if (level < 3) return 'LV3 起升级还需满足签到与创作门槛';
  return level < 6 ? '升级到 LV6 需要连续签到 7 天' : '已达满级';
}
