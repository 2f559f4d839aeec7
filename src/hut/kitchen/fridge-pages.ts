/*
 * Draws two panes: the fridge with today's meals, and the meals of past days. Both read the shared
 * state through ensure() and turn foods and meals into markup; moving food is left to the actions
 * named on the buttons. The two panes share mealHTML, and each hands it the words for a meal
 * without a record. Today's words depend on the clock and the meal plan, those of a past day are
 * fixed.
 */
import { type ActionName, act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { dayLabel, minuteNow } from '../day/days';
import { hutIcon } from '../icons';
import { paneHTML, sign } from '../parts';
import type { Meals } from '../state/record';
import { ensure } from '../state/state';
import { knownFoods, MEALS, type MealTime } from './foods';
import { type Bin, countList, FRIDGE_MAX } from './inventory';
import { mealPlanMin, mealTimeLabel } from './meal-times';
import { pastDays } from './meals';

export function fridgePage(): Markup {
  const { bag, fridge, meals } = ensure();
  // Pieces are counted, not kinds: two eggs and three milks give "5 / 6".
  const level = `${countList(fridge)} / ${FRIDGE_MAX}`;
  return paneHTML(
    {
      title: '冰箱',
      sub: `最多放 ${FRIDGE_MAX} 件`,
      back: ['zhiri-room', '回到小屋'],
      side: html`<span class="row-val">${level}</span>`,
    },
    html`
      <div class="scroll zhiri-pane">
        ${
          bag.length > 0 &&
          html`
            <section class="zhiri-crate">
              <h2 class="section-head">仓库里刚回来的<button type="button"${act('zhiri-store-all')}>尽可能放进冰箱</button></h2>
              ${foodTiles(bag, 'zhiri-store', '放进冰箱')}
            </section>`
        }
        <section class="zhiri-inside">
          <h2 class="section-head">冰箱里现在有<small>${level}</small></h2>
          ${foodTiles(fridge)}
        </section>
        <h2 class="section-head">芷歌今天吃了什么<button type="button"${act('zhiri-meal-history')}>昨天吃了什么 ›</button></h2>
        <div class="list inset">${MEALS.map((meal) => mealHTML(meal, meals, waitingFor(meal)))}</div>
      </div>`,
  );
}

/**
 * Without an action the tiles get no button, which is how the fridge's own list is drawn; the
 * storeroom passes one that carries the food's id.
 */
function foodTiles(list: readonly Bin[], action?: ActionName, label = ''): Markup {
  const tiles = knownFoods(list).map(
    ({ food: { id, e, name }, n }) =>
      html`<div class="zhiri-food">${sign(e)}<b>${name}</b><small>×${n}</small>${action && html`<button type="button" class="btn small"${act(action, id)}>${label}</button>`}</div>`,
  );
  // The tiles decide here, not the bins, so a list from which knownFoods returns nothing gets the
  // empty text too.
  return tiles.length
    ? html`<div class="zhiri-foods">${tiles}</div>`
    : html`<p class="empty">这里还是空的。<br>去手机小卖部买点东西回来吧。</p>`;
}

type Waiting = readonly [words: string, state: string];

/**
 * The planned minute itself already counts as due. With lunch planned for minute 720, minute 719
 * still announces the time, and minute 720 says that she has not eaten.
 */
function waitingFor(meal: MealTime): Waiting {
  const hut = ensure();
  return minuteNow() < mealPlanMin(hut, meal)
    ? [`约 ${mealTimeLabel(hut, meal)}，芷歌在忙自己的事。`, '等一会儿']
    : ['还没吃，等芷歌回来。', '—'];
}

/**
 * One row serves today and the past. A record brings its own title, mark and line; the waiting
 * pair is used just when there is none.
 */
function mealHTML({ key, name, ico }: MealTime, meals: Meals, [words, state]: Waiting): Markup {
  const had = meals[key];
  const row = (cls: string, title: string, mark: string, line: string) =>
    html`<div class="row zhiri-ware zhiri-ate ${cls}">${sign(ico)}<span class="row-main"><b>${title}<em>${mark}</em></b><small>${line}</small></span></div>`;
  if (!had) return row('wait', name, state, words);
  // A missed meal is a record as well, so it keeps "done" and adds "missed" to it.
  const cls = had.missed ? 'done missed' : 'done';
  return row(cls, `${name} · ${had.name}`, had.missed ? '没吃' : '已吃', `“${had.line}”`);
}

export function mealHistoryPage(): Markup {
  const hut = ensure();
  const days = pastDays(hut);
  const dayHTML = (day: string): Markup => {
    const meals = hut.mealHistory[day]?.meals ?? {};
    // Noon without a zone is read as local time, which keeps the label on the right day. A bare
    // date would be read as UTC and fall on the evening before in zones west of it.
    return html`
      <h2 class="section-head">${dayLabel(new Date(`${day}T12:00:00`).getTime())}<small>${Object.keys(meals).length} / ${MEALS.length} 顿</small></h2>
      <div class="list inset">${MEALS.map((meal) => mealHTML(meal, meals, ['这天没有留下吃饭记录。', '—']))}</div>`;
  };
  const empty = html`<div class="empty">${hutIcon('cup')}还没有昨天的记录<small>从今天开始，芷歌每吃完一顿都会记下来。明天再进来，就能在这里看到今天吃了什么。</small></div>`;
  return paneHTML(
    { title: '昨天的三餐', sub: '最近 7 天 · 芷歌吃过什么', back: ['zhiri-fridge', '回到冰箱'] },
    html`<div class="scroll zhiri-pane">${days.length ? days.map(dayHTML) : empty}</div>`,
  );
}
