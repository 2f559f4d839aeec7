import { hash } from '../../core/base/hash';
import { dayKey } from '../../core/base/time';
import { hutSeed, minuteLabel, minuteNow, rand } from '../day/days';
import type { HutState, MealPlan } from '../state/record';
import { MEALS, type MealTime } from './foods';

/** When she eats on the day of `at`; the same on every phone of the account. */
export function mealPlan(hut: HutState, at?: number): MealPlan {
  const day = dayKey(at);
  if (hut.mealPlan?.day === day) return hut.mealPlan;
  const lot = rand(hash(`${day}meal${hutSeed(hut)}`));
  const breakfast = 425 + Math.floor(110 * lot());
  const lunch = 695 + Math.floor(115 * lot());
  const dinner = 1040 + Math.floor(130 * lot());
  hut.mealPlan = { day, breakfast, lunch, dinner };
  return hut.mealPlan;
}

export function mealPlanMin(hut: HutState, meal: MealTime, at?: number): number {
  return mealPlan(hut, at)[meal.key] || meal.hour * 60;
}

export function mealTimeLabel(hut: HutState, meal: MealTime): string {
  return minuteLabel(mealPlanMin(hut, meal));
}

export function mealTimestamp(hut: HutState, meal: MealTime, at: number = Date.now()): number {
  return new Date(at).setHours(0, mealPlanMin(hut, meal, at), 0, 0);
}

/** The hut begins now: what she would have eaten earlier today is nobody's fault. */
export function beginMeals(hut: HutState): void {
  hut.mealPlan = { ...mealPlan(hut), from: minuteNow() };
}

export function isBeforeHut(hut: HutState, meal: MealTime, at?: number): boolean {
  return mealPlanMin(hut, meal, at) < (mealPlan(hut, at).from ?? 0);
}

/** Whether a meal of today was missed, at least so many minutes ago, and none eaten since. */
export function hungryFor(hut: HutState, minutes: number): boolean {
  const eaten = Object.values(hut.meals).map(({ missed, ts }) => (missed ? 0 : ts));
  const fed = Math.max(0, ...eaten);
  return MEALS.some((meal) => {
    const isOld = minuteNow() - mealPlanMin(hut, meal) >= minutes;
    return isOld && hut.meals[meal.key]?.missed && mealTimestamp(hut, meal) > fed;
  });
}
