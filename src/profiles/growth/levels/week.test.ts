/*
 * Checks which seven days the week shows and what its last day brings.
 */
import { expect, test } from 'vitest';
import { weekOf } from './week';

// Fifteen days, done: 14 came before, so the run starts at 14 and ends with day 21, an odd third
// week, which brings 8.
test.each<[string, number, boolean, string, number]>([
  ['a first morning', 0, false, 'now,,,,,,gift', 8],
  ['the sixth day, done', 6, true, 'on,on,on,on,on,on,gift', 8],
  ['the seventh day before the check-in', 6, false, 'on,on,on,on,on,on,now', 8],
  ['the seventh day, done', 7, true, 'on,on,on,on,on,on,on', 8],
  ['the next run', 7, false, 'now,,,,,,gift', 16],
  ['the fifteenth day, done', 15, true, 'on,,,,,,gift', 8],
])('the run of seven days on %s', (_, streak, isDone, states, bonus) => {
  const days = weekOf(streak, isDone);
  expect(days.map(({ state }) => state).join()).toBe(states);
  expect(days.at(-1)?.bonus).toBe(bonus);
});
