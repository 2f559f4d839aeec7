import { dayKey } from '../../core/base/time';
import { drawn, hutSeed } from '../day/days';
import type { HutState, Meal } from '../state/record';
import lines from '../texts/meals.json';
import { type Food, knownFoods, MEALS, type MealTime } from './foods';
import { takeFrom } from './inventory';
import { hungryFor, isBeforeHut, mealTimestamp } from './meal-times';

/** She eats by herself, from what the member put into the fridge. Whoever looks at the hut finds it settled. */

const DAYS_KEPT = 7;
const LONG_HUNGRY = 180;

/** What a look at the hut brought: "meal" when she ate, or found nothing. */
export type Settled = 'meal' | 'hunger' | null;

export function settleMeals(hut: HutState): Settled {
  if (!hut.named || !hut.roomStart) return null;
  finishLastDay(hut);
  todayMeals(hut);
  let settled: Settled = mealsUntil(hut, Date.now()) ? 'meal' : null;
  if (hut.hungerDay !== dayKey() && hungryFor(hut, LONG_HUNGRY)) {
    hut.hungerDay = dayKey();
    hut.lastEvent = '芷歌已经好几顿没吃到东西了';
    settled ??= 'hunger';
  }
  return settled;
}

/** What she ate later on the day of the last look. Of days on which nobody looked nothing is known. */
function finishLastDay(hut: HutState): void {
  const { mealsDay, mealPlan: plan } = hut;
  if (mealsDay < dayKey() && plan?.day === mealsDay) {
    mealsUntil(hut, new Date(`${mealsDay}T23:59`).getTime());
  }
}

/** The meals of one day that were due by then and have no record yet; whether there were any. */
function mealsUntil(hut: HutState, then: number): boolean {
  let had = false;
  for (const meal of MEALS) {
    const ts = mealTimestamp(hut, meal, then);
    if (hut.meals[meal.key] || ts > then || isBeforeHut(hut, meal, then)) continue;
    hut.meals[meal.key] = eat(hut, meal, ts) ?? miss(hut, meal, ts);
    hut.lastMeal = meal.key;
    had = true;
  }
  return had;
}

/** Puts yesterday's meals into the history. Who flies west comes back to a day that is there already. */
function todayMeals(hut: HutState): void {
  const today = dayKey();
  if (hut.mealsDay === today) return;
  if (hut.mealsDay) {
    const { meals, lastMeal } = hut;
    hut.mealHistory[hut.mealsDay] = { meals, lastMeal, ts: Date.now() };
    const days = Object.keys(hut.mealHistory).sort();
    for (const old of days.slice(0, -DAYS_KEPT)) delete hut.mealHistory[old];
  }
  const { meals = {}, lastMeal = '' } = hut.mealHistory[today] ?? {};
  delete hut.mealHistory[today];
  // What happened last was "today", and that day is over.
  Object.assign(hut, { mealsDay: today, meals, lastMeal, lastEvent: '' });
}

/** The days before today that are still known, the newest first. */
export function pastDays({ mealHistory, mealsDay }: HutState): string[] {
  return Object.keys(mealHistory)
    .filter((day) => day < mealsDay)
    .sort()
    .reverse()
    .slice(0, DAYS_KEPT);
}

function eat(hut: HutState, meal: MealTime, ts: number): Meal | null {
  const dish = choose(hut, meal, 'pick', ts);
  if (!dish) return null;
  const { name } = dish.food;
  hut.lastEvent = `今天${meal.name}吃了${name}`;
  const unusual = `这个点没什么常吃的东西，我翻了翻冰箱，把${name}热了热，也算一顿。`;
  return eaten(hut, meal, dish, unusual, { ts });
}

function miss(hut: HutState, meal: MealTime, ts: number): Meal {
  hut.lastEvent = `今天${meal.name}冰箱里没有吃的，芷歌饿着肚子`;
  const line = drawn(`${dayKey(ts)}|miss|${meal.key}|${hutSeed(hut)}`, lines.noFood) ?? '';
  return { meal, e: '🫗', name: '没找到吃的', line, ts, missed: true };
}

/** Food has come: she makes up for the meal that she missed last. */
export function retryMissedMeal(hut: HutState): void {
  // On the first day she also owes herself what came before the hut: so the member sees her eat.
  const meal = MEALS.filter((one) => {
    const had = hut.meals[one.key];
    return had ? had.missed : isBeforeHut(hut, one);
  }).pop();
  const ts = Date.now();
  const dish = meal && choose(hut, meal, 'late', ts);
  if (!dish) return;
  const { name } = dish.food;
  const unusual = `后来在冰箱里翻到${name}，就热了热，把这一顿补上了。`;
  hut.meals[meal.key] = eaten(hut, meal, dish, unusual, { ts, late: true });
  hut.lastMeal = meal.key;
  hut.lastEvent = `刚才没找到吃的，后来在冰箱里找到${name}，补上了${meal.name}`;
}

interface Dish {
  food: Food;
  /** She would choose it for this meal. */
  isUsual: boolean;
}

/** Takes a piece of what she likes for this meal out of the fridge, or of whatever is there. */
function choose(hut: HutState, meal: MealTime, why: 'pick' | 'late', ts: number): Dish | null {
  const foods = knownFoods(hut.fridge).map(({ food }) => food);
  const usual = foods.filter((food) => food.meals.includes(meal.key));
  const lot = `${dayKey(ts)}|${why}|${meal.key}|${hutSeed(hut)}`;
  const food = drawn(lot, usual.length ? usual : foods);
  if (!food) return null;
  takeFrom(hut.fridge, food.id);
  return { food, isUsual: usual.length > 0 };
}

function eaten(
  hut: HutState,
  meal: MealTime,
  { food, isUsual }: Dish,
  unusual: string,
  when: Pick<Meal, 'ts' | 'late'>,
): Meal {
  const { id, e, name, lines } = food;
  const remark = drawn(`${dayKey(when.ts)}|${meal.key}|${id}|${hutSeed(hut)}`, lines) ?? '';
  const line = isUsual ? remark : unusual;
  return { meal, e, name, line, ...when, ...(!isUsual && { offMeal: true }) };
}
