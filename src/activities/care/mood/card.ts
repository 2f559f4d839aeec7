/*
 * Draws the mood card and handles its taps. Everything hangs on `state.selDate`: on the card's own
 * day the mood buttons and the editor are usable, on another day its record is there to read.
 * Choosing a mood or a day merely changes the state and paints, and the markup is then built
 * afresh from it; saving and clearing are left to `submitMood` and `clearData`.
 */
import { fmtTime } from '../../../core/base/time';
import { byId } from '../../../core/markup/dom';
import { attr, html, type Markup } from '../../../core/markup/html';
import type { Taps } from '../../../shell/frame/layer';
import { toast } from '../../../shell/frame/toast';
import { isAsking } from '../confirm';
import { use } from '../controls';
import { shortDate, weekdayLabel, weekUpTo } from '../days';
import { paint, scrollToCard } from '../layer';
import { checkDrift } from '../load';
import { button } from '../parts';
import { ONLY_TODAY } from '../server';
import { state } from '../state';
import { noteOf } from '../written';
import { cardDay, chosenMood, clearData, NOTE_LENGTH, recordFor, submitMood } from './diary';
import { MOOD_VALUES, moodFace, moodLabel } from './faces';
import type { DayRecord } from './record';
import { pendingMoods } from './sync';

/** Today's mood, the week behind it, and the record of the chosen day. */
export function moodHTML(): Markup {
  const today = cardDay();
  const isToday = state.selDate === today;
  const { streak } = state.mood;
  // Counts the moods still kept on the phone, whichever day is chosen.
  const waiting = pendingMoods.read().length;
  return html`
    <section class="md-card" id="mdMood">
      <div class="md-card-head"><h2>今日心情</h2><small>连续 ${streak} 天</small></div>
      <div class="md-moods" role="group" aria-label="今天的心情"${attr('aria-disabled', !isToday && 'true')}>
        ${MOOD_VALUES.map((value) => moodButton(value, isToday))}
      </div>
      <div class="md-streak"><b>${streak}</b><span>连续记录天数</span><small>点按日期查看当天记录</small></div>
      <div class="md-week">${weekUpTo(today).map((date) => dayButton(date, date === today))}</div>
      ${recordHTML(recordFor(state.selDate), state.selDate, isToday)}
      ${isToday ? editorHTML(today) : html`<p class="md-note">历史日期仅供回看，不能补记或修改</p>`}
      ${waiting > 0 && html`<p class="md-wait">有 ${waiting} 条心情暂存在本地，联网后会自动同步。</p>`}
    </section>`;
}

function moodButton(value: number, isToday: boolean): Markup {
  const isOn = chosenMood() === value;
  // `aria-pressed` has to be there for both answers, so the boolean is written out as a word; a
  // plain false is used in this markup for "nothing here".
  return html`
    <button type="button" class="md-mood-opt ${isOn && 'on'}"${use('data-md-mood', value)}
      aria-pressed="${String(isOn)}"${attr('disabled', !isToday)}>${moodFace(value)}${moodLabel(value)}</button>`;
}

/** How high the tide of a day without a record stands. */
const LOW_WATER = 6;

function dayButton(date: string, isToday: boolean): Markup {
  // Zero stands for a day without a record. It gets no colour class and the low mark of 6%, while
  // a value of 3 gives `md-v3` and a height of 60%.
  const value = recordFor(date)?.value ?? 0;
  const filled = value > 0 && 'filled';
  const label = isToday ? '今天' : weekdayLabel(date);
  const isChosen = date === state.selDate;
  return html`
    <button type="button" class="md-day ${value > 0 && `md-v${value}`} ${isChosen && 'sel'}"${use('data-md-day', date)}
      aria-label="${label} ${shortDate(date)} ${moodLabel(value) || '未记录'}" aria-pressed="${String(isChosen)}">
      <span class="md-well"><i class="${filled}" style="height: ${value ? value * 20 : LOW_WATER}%"></i></span>
      <i class="md-dot ${filled}"></i>${label}<small>${shortDate(date)}</small>
    </button>`;
}

function recordHTML(day: DayRecord | null, date: string, isToday: boolean): Markup {
  // A record without a mood value counts as none, even if it carries a note.
  if (!day?.value) {
    return html`<div class="md-record"><p>${isToday ? '今天还没有记录' : '未记录'}</p></div>`;
  }
  const when = isToday ? '今天' : `${weekdayLabel(date)} ${shortDate(date)}`;
  // `filter(Boolean)` drops the sync mark when the mood is not local, so no separator is left
  // dangling at the end.
  const details = [when, fmtTime(day.ts), day.local && '待同步'].filter(Boolean).join(' · ');
  const nothing = isToday ? '今天没有写备注' : '这天没有写备注';
  // A note of nothing but spaces is treated like a missing one and gets the fallback line.
  return html`
    <div class="md-record">
      <b>${moodLabel(day.value)}</b><small>${details}</small><p>${day.note.trim() || nothing}</p>
    </div>`;
}

function editorHTML(today: string): Markup {
  const record = recordFor(today);
  const label = record?.value ? '修改今日心情' : '记录今日心情';
  // The field is filled with the saved note, so changing the mood starts from what was written
  // before. Its key contains the day: `beginDay` moves unsaved words to the new day's key at
  // midnight.
  return html`
    <textarea class="md-area" id="mdMoodNote" data-words="${noteOf(today)}" rows="2" maxlength="${NOTE_LENGTH}"
      aria-label="心情备注" placeholder="可以补一句备注（选填，不超过 50 字）">${record?.note}</textarea>
    <div class="md-under">备注仅本人可见</div>
    <div class="md-acts">
      ${record?.value && button('#mdMoodView', '查看今日记录', false)}
      ${button('#mdMoodPost', label, submitMood.isBusy() && '记录中…', 'btn btn-primary')}
    </div>`;
}

export function clearButton(): Markup {
  // Clearing takes two taps, and the caption is what tells the member that the first one has been
  // noticed.
  const words = isAsking('clear') ? '再次点击确认清除' : '清除我的心情记录';
  return html`<button type="button" class="btn"${use('data-md-clear', 'mood')}>${words}</button>`;
}

export const moodTaps = {
  'data-md-mood'(mood) {
    // The value comes out of a data attribute as text, while `moodButton` compares strictly with
    // numbers. Nothing is saved by this tap; that waits for the post button.
    state.selectedMood = Number(mood);
    paint();
  },
  'data-md-day': chooseDay,
  '#mdMoodView'() {
    // The day is chosen and painted first, so the card scrolled to already shows today's record.
    chooseDay(cardDay());
    scrollToCard(byId('mdMood'));
  },
  '#mdMoodPost'() {
    // A page left open past midnight still shows the day before. `checkDrift` then starts loading
    // the new day and returns true, and the tap ends in a notice, so a mood chosen for yesterday
    // is not recorded under today.
    if (checkDrift()) toast(ONLY_TODAY);
    else void submitMood();
  },
  'data-md-clear': clearData,
} satisfies Taps;

/**
 * Leaves `state.selectedMood` alone, so looking at an earlier day does not discard a mood picked
 * but not yet saved.
 */
function chooseDay(date: string): void {
  state.selDate = date;
  paint();
}
