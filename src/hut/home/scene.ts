import { dayKey } from '../../core/base/time';
import { act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { coinTasks } from '../coins/coin-tasks';
import { dayNumber, drawn, hutSeed } from '../day/days';
import { isBedtime } from '../day/hours';
import { type Sky, skyNow, wxClass } from '../day/weather';
import { FRIDGE, ROOM, VIEW } from '../parts';
import { ensure } from '../state/state';
import lines from '../texts/meals.json';

const DROPS = 7;
const FLAKES = 8;
const times = (n: number, one: (i: number) => Markup): Markup[] =>
  Array.from({ length: n }, (_, i) => one(i));

/** The drawn room. Its light is the hour's, its window the weather's; the sheets show what belongs to both. */
export function roomHTML(): Markup {
  const hut = ensure();
  const seen = skyNow(hut);
  const sky = seen ? wxClass(seen) : 'sunny';
  return html`
    <section class="zhiri-scene ${sky} ${!hut.settings.bgm && 'is-quiet'}">
      ${skyHTML(sky)}
      ${ROOM}
      <svg class="zhiri-steam" viewBox="0 0 14 26" aria-hidden="true"><path d="M5 24C1 19 8 16 5 10M10 22C7 18 12 14 9 8"/></svg>
      ${nightNoteHTML()}
      <button type="button" class="zhiri-fridge"${act('zhiri-fridge')} aria-label="打开芷歌的冰箱">${FRIDGE}<span class="zhiri-ice">冰箱<i class="zhiri-sign">❄</i></span><span class="zhiri-cool">冷藏</span><i class="zhiri-magnet">今</i><i class="zhiri-magnet">食谱</i></button>
      ${growthCardHTML()}
    </section>`;
}

function skyHTML(sky: Sky): Markup {
  return html`
    <div class="zhiri-sky ${sky}">
      <i class="zhiri-sun"></i><i class="zhiri-moon"></i>
      ${times(3, () => html`<i class="zhiri-stars"></i>`)}
      ${times(3, () => html`<i class="zhiri-cloud"></i>`)}
      ${VIEW}
      <i class="zhiri-haze"></i>
      ${times(DROPS, (i) => {
        return html`<i class="zhiri-drop"${attr('style', `left:${8 + 13 * i}%;animation-delay:${tenths(0.19 * i)}s`)}></i>`;
      })}
      ${times(FLAKES, (j) => {
        const style = `left:${6 + 12 * j}%;animation-delay:${tenths(0.41 * j)}s;animation-duration:${tenths(4.8 + 0.3 * j)}s`;
        return html`<i class="zhiri-flake"${attr('style', style)}></i>`;
      })}
    </div>`;
}

function tenths(seconds: number): number {
  return Math.round(seconds * 100) / 100;
}

/** Her note for tonight. After midnight it is already the next day's. */
export function nightNote(): string {
  const hut = ensure();
  const day = dayKey();
  if (hut.noteDay !== day || !hut.noteText) {
    hut.noteText = drawn(`${day}|note|${hutSeed(hut)}`, lines.bedtimeNotes) ?? '';
    hut.noteDay = day;
  }
  return hut.noteText;
}

function nightNoteHTML(): Markup | false {
  return (
    isBedtime(new Date().getHours()) &&
    html`
      <button type="button" class="zhiri-slip"${act('zhiri-note')} aria-label="芷歌留的纸条">
        <small>芷歌留的纸条</small><b>记得早点休息</b><span>${nightNote()}</span><small>—— 给 ${ensure().name || '你'}</small>
      </button>`
  );
}

function growthCardHTML(): Markup {
  const { roomStart, coins } = ensure();
  const tasks = coinTasks();
  const done = tasks.filter((task) => task.claimed || task.progress >= task.target).length;
  const state = tasks.some(({ ready }) => ready) ? '有奖励可领' : `今日 ${done}/${tasks.length}`;
  return html`
    <button type="button" class="zhiri-days"${act('zhiri-coins')} aria-label="查看小屋成长与今日小目标">
      <b>第 <em>${dayNumber(roomStart || Date.now())}</em> 天</b><span>🪙 ${coins}</span><small>${state} ›</small>
    </button>`;
}
