import { expect, test } from 'vitest';
import { bdayMonthDays, bdayText, type Calendar } from './birthday-dates';
import { LUNAR_INFO } from './lunar-years';

test.each<[Calendar, year: number, month: number, days: number]>([
  ['solar', 0, 2, 29],
  ['solar', 2023, 2, 28],
  ['solar', 2024, 2, 29],
  ['solar', 2024, 0, 0],
  ['lunar', 0, 1, 30],
  ['lunar', 2024, 1, 29],
  ['lunar', 2024, 2, 30],
  ['lunar', 2101, 1, 29],
])('the %s month %i-%i has %i days', (calendar, year, month, days) => {
  expect(bdayMonthDays(calendar, year, month)).toBe(days);
});

test('birthdays read as members write them', () => {
  expect(bdayText('solar', 9, 17)).toBe('9月17日');
  expect([bdayText('lunar', 1, 1), bdayText('lunar', 12, 21)]).toEqual([
    '农历正月初一',
    '农历腊月廿一',
  ]);
  expect(bdayText('lunar', 5, 0)).toBe('');
});

test('two hundred lunar years end on the day that astronomers say', () => {
  const calendar = new Intl.DateTimeFormat('en-u-ca-chinese', { timeZone: 'Asia/Shanghai' });
  // The day on which the year 1900 began, at noon in Beijing.
  const day = new Date('1900-01-31T12:00+08:00');
  const pass = (days: number) => day.setUTCDate(day.getUTCDate() + days);
  const wrong = LUNAR_INFO.flatMap((year, i) => {
    const leapMonth = year & 0xf;
    for (let month = 1; month <= 12; month++) pass(bdayMonthDays('lunar', 1900 + i, month));
    if (leapMonth) pass(year & 0x10000 ? 30 : 29);
    return /^1\/1\//.test(calendar.format(day)) ? [] : 1900 + i;
  });
  expect(wrong).toEqual([]);
});
