import lines from '../texts/meals.json';
import type { Bin } from './inventory';

export type MealKey = 'breakfast' | 'lunch' | 'dinner';

export interface MealTime {
  readonly key: MealKey;
  readonly name: string;
  /** The hour of the meal on a day without a plan. */
  readonly hour: number;
  readonly ico: string;
}

export const MEALS: readonly MealTime[] = [
  { key: 'breakfast', name: '早餐', hour: 7, ico: '☀' },
  { key: 'lunch', name: '午餐', hour: 12, ico: '◐' },
  { key: 'dinner', name: '晚餐', hour: 18, ico: '☾' },
];

export interface Food {
  readonly id: string;
  readonly name: string;
  readonly e: string;
  readonly price: number;
  /** The meals that she would choose it for. */
  readonly meals: readonly MealKey[];
  /** What she says of it. The first is also its line in the shop. */
  readonly lines: readonly string[];
}

const { remarks } = lines;

export const FOODS: readonly Food[] = [
  food('xiaolongbao', '小笼包', '🥟', 6, ['breakfast', 'lunch']),
  food('milk', '热牛奶', '🥛', 4, ['breakfast']),
  food('bread', '烤面包', '🍞', 3, ['breakfast']),
  food('egg', '煎鸡蛋', '🍳', 3, ['breakfast', 'lunch']),
  food('noodle', '番茄面', '🍜', 5, ['lunch', 'dinner']),
  food('ricebox', '小饭团', '🍙', 4, ['lunch']),
  food('apple', '红苹果', '🍎', 2, ['breakfast', 'lunch']),
  food('strawberry', '草莓', '🍓', 6, ['breakfast', 'dinner']),
];

function food(
  id: keyof typeof remarks,
  name: string,
  e: string,
  price: number,
  meals: MealKey[],
): Food {
  return { id, name, e, price, meals, lines: remarks[id] };
}

export function foodOf(id: string): Food | undefined {
  return FOODS.find((food) => food.id === id);
}

/** The foods of a list that the hut knows, in its order, with their pieces. */
export function knownFoods(list: readonly Bin[]): { food: Food; n: number }[] {
  return list.flatMap(({ id, n }) => {
    const food = foodOf(id);
    return food && n > 0 ? [{ food, n }] : [];
  });
}

/** Up to four foods by name, such as 热牛奶、草莓; empty for an empty fridge. */
export function namesOf(list: readonly Bin[]): string {
  const names = new Set(knownFoods(list).map(({ food }) => food.name));
  return [...names].slice(0, 4).join('、');
}
