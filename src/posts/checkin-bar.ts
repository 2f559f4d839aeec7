import { dateKey, serverDayKey } from '../core/base/time';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { XP_RULES } from '../core/rules/levels';
import { ui } from '../shell/state/ui';
import { checkIn } from './checkin';

/** The server's day counts: phones may live in another one. When theirs is over, so is the server's. */
export function isCheckedIn(): boolean {
  const { lastCheckin, checkinDays, serverDay, phoneDay } = Store.get().me;
  if (phoneDay && phoneDay !== serverDayKey(Date.now())) return false;
  // Only the server's days are named like those of its list: January is 0 for the phone, and 1 for the server.
  if (serverDay && checkinDays?.includes(serverDay)) return true;
  return lastCheckin === (serverDay || dateKey());
}

export function checkinBar(): Markup {
  const done = isCheckedIn();
  return html`
    <div class="checkin-bar">
      <div class="checkin-main">
        <b>${done ? '今天已签到' : '今天还没签到'}</b>
        <small>连续签到 ${Store.get().me.streak ?? 0} 天<span> · 每日 +${XP_RULES.checkin} 经验 · 每满 7 天额外 +8 · 每满 14 天额外 +16</span></small>
      </div>
      ${ui.guest ? html`<button type="button" class="btn btn-primary small login" ${act('guest-login')}>登录后签到</button>` : checkinButton(done)}
    </div>`;
}

function checkinButton(done: boolean): Markup {
  const isBusy = checkIn.isBusy();
  const looks = done || isBusy ? 'ghost' : 'btn-primary';
  return html`<button type="button" class="btn small ${looks}" ${act('checkin')}${attr('disabled', done || isBusy)}>${done ? '已签到' : isBusy ? '签到中…' : '签到'}</button>`;
}
