import { cut } from '../../core/base/text';
import { monthDay } from '../../core/base/time';
import { clockLabel, dayNumber, minuteNow } from '../day/days';
import { degrees, shortCity, weatherFor } from '../day/weather';
import { MEALS } from '../kitchen/foods';
import { mealPlanMin } from '../kitchen/meal-times';
import { ensure } from '../state/state';
import { diarySnapshot, fridgeSummary, plain, writtenCount } from '../writing/diary';

/** What she knows of the day when she answers. */
export function chatContext(): object {
  const { name, roomStart, lastEvent } = ensure();
  const now = Date.now();
  const { city, text, temp } = weatherFor(now);
  const page = diarySnapshot(writtenCount() - 1);
  return {
    name: name || '小伙伴',
    day: dayNumber(roomStart || now, now),
    clock: `${monthDay(now)} ${clockLabel(now)}`,
    weather: `${shortCity(city) || '这边'} ${text || '晴'}${degrees(temp)}`,
    fridge: fridgeSummary(),
    meals: mealsSoFar(),
    activity: lastEvent,
    diary: `${page.title}：${cut(plain(page.body), 80)}`,
  };
}

function mealsSoFar(): string {
  const hut = ensure();
  const foods = fridgeSummary();
  return MEALS.map((meal) => {
    const had = hut.meals[meal.key];
    if (had?.missed) return `${meal.name}没吃${foods && `，不过现在冰箱里有${foods}`}`;
    if (had) return `${meal.name}吃了${had.name}`;
    return `${meal.name}${minuteNow() < mealPlanMin(hut, meal) ? '还没到' : '还没吃'}`;
  }).join('，');
}
