import { cut } from '../../core/base/text';
import { Store } from '../../core/document/store';
import { type ActionName, act } from '../../core/markup/act';
import { type Child, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { NAMELESS } from '../coins/wallet';
import { clockLabel, dayLabel, minuteNow } from '../day/days';
import { greetingOf, SCENE_LABELS, sceneOf } from '../day/hours';
import { skyNow, weatherText, wxClass } from '../day/weather';
import { hutIcon } from '../icons';
import { knownFoods, MEALS } from '../kitchen/foods';
import { mealPlanMin } from '../kitchen/meal-times';
import { pastDays } from '../kitchen/meals';
import { lightNow, sign } from '../parts';
import { ensure } from '../state/state';
import { diarySnapshot, plain, writtenCount } from '../writing/diary';
import { guideHTML } from './guide';
import { roomHTML } from './scene';

export function roomPage(): Markup {
  return html`
    <div class="page zhiri-page ${lightNow()}">
      <div class="scroll zhiri-home">
        ${roomHTML()}
        <header class="zhiri-top">
          <button type="button" class="icon-btn"${act('zhiri-back')} aria-label="返回">${icon('back')}</button>
          <div><h1>芷日计划</h1><small>檀芷歌的小屋</small></div>
          ${weatherPill()}
        </header>
        <section class="zhiri-table">
          ${greetingHTML()}
          ${latestHTML()}
          ${mealStripHTML()}
          ${birthdayRoomHTML()}
        </section>
      </div>
      ${dockHTML()}
      ${guideHTML()}
    </div>`;
}

function weatherPill(): Markup {
  const sky = skyNow(ensure());
  return html`<button type="button" class="zhiri-wx-pill"${act('zhiri-weather')}><i class="zhiri-wx-dot ${sky ? wxClass(sky) : 'empty'}"></i><span>${weatherText()}</span></button>`;
}

function greetingHTML(): Markup {
  const now = Date.now();
  const hour = new Date(now).getHours();
  return html`
    <div class="zhiri-greet">
      <h2>${greetingOf(hour)}，<span class="zhiri-name">${ensure().name || NAMELESS}</span></h2>
      <p>${dayLabel(now)}</p>
      <p class="zhiri-clock"><b id="zhiriClock">${clockLabel(now)}</b><i>${SCENE_LABELS[sceneOf(hour)]}</i></p>
    </div>`;
}

const EXCERPT = 58;

/** The newest page of her diary lies on the table. */
function latestHTML(): Markup {
  const i = writtenCount() - 1;
  const page = diarySnapshot(i);
  return html`
    <button type="button" class="zhiri-latest"${act('zhiri-read', i)}>
      <span class="zhiri-latest-head">芷日手记<i>${dayLabel(page.ts)}</i></span>
      <b>${page.title}</b>
      <span class="zhiri-latest-text">${cut(plain(page.body), EXCERPT)}…</span>
      <span class="zhiri-more">翻开这一页 ›</span>
    </button>`;
}

function mealStripHTML(): Markup {
  const hut = ensure();
  const chips = MEALS.map((meal) => {
    const had = hut.meals[meal.key];
    const isDue = minuteNow() >= mealPlanMin(hut, meal);
    const [state, first, second] = had
      ? had.missed
        ? ['done empty', '没食材', '饿着']
        : ['done', had.name, '已吃']
      : isDue
        ? ['empty', '还没吃', '去冰箱']
        : ['wait', '还没吃', '待会儿'];
    return html`<button type="button" class="zhiri-meal ${state}"${act('zhiri-fridge')}><small>${meal.name}</small><b>${first}</b><i>${second}</i></button>`;
  });
  return html`
    <div class="zhiri-meals">${chips}</div>
    <p class="zhiri-said">${saidHTML()}</p>
    <button type="button" class="zhiri-yesterday"${act('zhiri-meal-history')}><b>昨天</b><span>${mealHistoryLine()}</span><i>查看 ›</i></button>`;
}

/** What she said of her last meal, or how the fridge looks. */
function saidHTML(): Child {
  const { meals, lastMeal, fridge } = ensure();
  const last = MEALS.find(({ key }) => key === lastMeal);
  const record = last && meals[last.key];
  if (record) return `${last.name}：“${record.line}”`;
  const eaten = Object.keys(meals).length;
  return [
    html`<b>${eaten ? `今天已经吃了 ${eaten} 顿` : '今天还没吃饭'}</b>`,
    knownFoods(fridge).length
      ? '冰箱里有东西，芷歌会自己找吃的。'
      : '冰箱还是空的，芷歌今天没找到吃的。',
  ];
}

/** The last day on which somebody looked after her; usually that is yesterday. */
function mealHistoryLine(): string {
  const hut = ensure();
  const [day = ''] = pastDays(hut);
  const meals = hut.mealHistory[day]?.meals ?? {};
  const line = MEALS.flatMap(({ key, name }) => {
    const had = meals[key];
    return had ? [`${name}：${had.name}`] : [];
  }).join(' · ');
  return line || '今天吃完，明天就能在这里看到记录。';
}

function birthdayRoomHTML(): Markup | false {
  return (
    Store.get().me.birthdayToday === true &&
    html`<button type="button" class="zhiri-birthday"${act('open-birthday')}>${sign('🎂')}<span><b>祝你生日快乐</b><small>今天是你的生日。芷歌把这一页留给你，也把祝福放在这里。</small></span><em>看看 ›</em></button>`
  );
}

const DOCK = [
  ['zhiri-diary', 'book', '日记'],
  ['zhiri-phone', 'phone', '手机'],
  ['zhiri-fridge', 'fridge', '冰箱'],
  ['zhiri-game', 'gamepad', '小游戏'],
  ['zhiri-settings', 'dial', '设置'],
] as const satisfies readonly (readonly [ActionName, string, string])[];

function dockHTML(): Markup {
  const buttons = DOCK.map(
    ([action, drawing, name]) =>
      html`<button type="button"${act(action)}>${hutIcon(drawing)}${name}</button>`,
  );
  return html`<nav class="zhiri-dock">${buttons}</nav>`;
}
