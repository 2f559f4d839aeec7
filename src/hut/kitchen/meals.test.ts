/*
 * Plays whole days of meals under a fake clock and checks what she ate, what was left and which
 * days are remembered. The tests share one hut, built anew before each at eight in the evening
 * with a fixed seed, so the drawn times and dishes repeat. Most steps set the clock, settle the
 * meals and compare the record.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type HutState, newHut } from '../state/record';
import { MEALS } from './foods';
import { beginMeals, hungryFor } from './meal-times';
import { pastDays, retryMissedMeal, settleMeals } from './meals';
import { normalizeStorage } from './storage-limits';

let hut: HutState;
const at = (time: string) => vi.setSystemTime(new Date(`2026-03-${time}`));
/**
 * A star marks a dish that is unusual for the meal, a plus one eaten late; a meal without a record
 * stays undefined.
 */
const today = () =>
  MEALS.map(({ key }) => {
    const meal = hut.meals[key];
    return meal && `${meal.name}${meal.offMeal ? '*' : ''}${meal.late ? '+' : ''}`;
  });

beforeEach(() => {
  vi.useFakeTimers();
  at('02T20:00');
  // settleMeals returns null without a name and a start. At 20:00 all three meals are due, since
  // dinner is planned for 19:29 at the latest.
  hut = { ...newHut(), named: true, roomStart: new Date('2026-03-01').getTime(), seed: 7 };
});
afterEach(() => void vi.useRealTimers());

test('she eats what is there, goes hungry without, and makes up for one meal at a time', () => {
  hut.fridge = [{ id: 'milk', n: 1 }];
  // The long hunger is noted in the same call, but "meal" is already set and wins over "hunger".
  expect(settleMeals(hut)).toBe('meal');
  expect(today()).toEqual(['热牛奶', '没找到吃的', '没找到吃的']);
  expect(hut).toMatchObject({ fridge: [], hungerDay: '2026-03-02', lastMeal: 'dinner' });
  // The record bears the planned time, 8:54 at the latest, not the time of the look.
  expect(new Date(hut.meals.breakfast?.ts ?? 0).getHours()).toBeLessThan(9);
  expect(settleMeals(hut)).toBeNull();
  expect(hungryFor(hut, 120)).toBe(true);

  hut.fridge = [
    { id: 'gone', n: 1 },
    { id: 'milk', n: 2 },
  ];
  retryMissedMeal(hut);
  // The last missed meal comes first, so dinner is made up before lunch. The unknown food is
  // passed over.
  expect(today()).toEqual(['热牛奶', '没找到吃的', '热牛奶*+']);
  // Lunch is still missed, but the late dinner bears the present time, which is after lunch was
  // due.
  expect(hungryFor(hut, 120), 'she has just eaten').toBe(false);
  retryMissedMeal(hut);
  expect(today()).toEqual(['热牛奶', '热牛奶*+', '热牛奶*+']);
  expect(hut.fridge).toEqual([{ id: 'gone', n: 1 }]);
});

test('every phone of the account sees the same day', () => {
  hut.fridge = ['egg', 'noodle', 'apple', 'bread'].map((id) => ({ id, n: 2 }));
  const other: HutState = JSON.parse(JSON.stringify(hut));
  // Breakfast is over by now and lunch starts at 11:35 at the earliest, so this look settles one
  // meal. The other phone settles all three at once, and must draw the same dishes.
  at('02T09:30');
  settleMeals(hut);
  at('02T22:00');
  settleMeals(hut);
  settleMeals(other);
  expect(other).toEqual(hut);
});

test('whoever only looks in at night or in the morning finds what she ate later that day', () => {
  // Nothing is due yet, but this look stores the day and its plan, without which the next look
  // could not finish that day.
  at('02T00:30');
  settleMeals(hut);
  hut.fridge = [{ id: 'noodle', n: 5 }];
  at('03T00:30');
  expect(settleMeals(hut), 'nothing of today').toBeNull();
  expect(Object.keys(hut.mealHistory['2026-03-02']?.meals ?? {})).toHaveLength(3);
  // Three of the five noodles went to the meals of the day before.
  expect(hut).toMatchObject({ meals: {}, lastEvent: '', fridge: [{ id: 'noodle', n: 2 }] });
  const { ts = 0 } = hut.mealHistory['2026-03-02']?.meals.dinner ?? {};
  expect(new Date(ts).getDate()).toBe(2);

  at('09T00:30');
  settleMeals(hut);
  expect(pastDays(hut), 'nobody was there in between').toEqual(['2026-03-03', '2026-03-02']);
});

test('the hut keeps seven past days, and misses no meal from before it began', () => {
  // The plan now begins at 20:00, so the earlier meals are skipped and not recorded as missed.
  beginMeals(hut);
  expect(settleMeals(hut)).toBeNull();
  expect(today()).toEqual([undefined, undefined, undefined]);
  hut.fridge = [{ id: 'noodle', n: 1 }];
  retryMissedMeal(hut);
  expect(today()).toEqual([undefined, undefined, '番茄面+']);

  for (let day = 10; day < 20; day++) {
    at(`${day}T23:00`);
    settleMeals(hut);
  }
  const days = Object.keys(hut.mealHistory);
  expect(days).toHaveLength(7);
  // On the 19th the history ends with the 18th, and seven days back from there is the 12th.
  expect(days.sort()[0]).toBe('2026-03-12');
});

test('whoever flies west finds the day as it was, and so do they when it ends again', () => {
  hut.fridge = [{ id: 'noodle', n: 6 }];
  settleMeals(hut);
  const evening = today();
  at('03T09:00');
  settleMeals(hut);
  const morning = today();
  // The 3rd goes into the history and the 2nd comes out of it. pastDays leaves out the later day.
  at('02T22:00');
  settleMeals(hut);
  expect(today()).toEqual(evening);
  expect(pastDays(hut)).toEqual([]);
  at('03T09:00');
  settleMeals(hut);
  expect(today()).toEqual(morning);
  expect(pastDays(hut)).toEqual(['2026-03-02']);
  // Four meals took four of six noodles; neither return made her eat again.
  expect(hut.fridge).toEqual([{ id: 'noodle', n: 2 }]);
});

test('what does not fit is moved, then taken back, and the member reads of it', () => {
  hut.fridge = [
    { id: 'egg', n: 5 },
    { id: 'milk', n: 4 },
  ];
  hut.bag = [{ id: 'apple', n: 8 }];
  normalizeStorage(hut);
  // The fridge is three over, and they come off the first bin, the eggs. The storeroom has room
  // for two, so one is lost.
  expect(hut).toMatchObject({
    fridge: [
      { id: 'egg', n: 2 },
      { id: 'milk', n: 4 },
    ],
    bag: [
      { id: 'apple', n: 8 },
      { id: 'egg', n: 2 },
    ],
    mailNotices: [{ body: expect.stringContaining('这次有 1 件超出上限'), read: false }],
  });
});
