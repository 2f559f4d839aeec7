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

/** The months of a year as almanacs print them: long, short, and the leap month behind the one that it repeats. */
function monthsOf(year: number): string {
  const info = LUNAR_INFO[year - 1900] ?? 0;
  const sign = (isLong: boolean) => (isLong ? '大' : '小');
  const months = Array.from({ length: 12 }, (_, i) => {
    const leap = (info & 0xf) === i + 1 ? `闰${sign((info & 0x10000) > 0)}` : '';
    return sign(bdayMonthDays('lunar', year, i + 1) === 30) + leap;
  });
  return months.join('');
}

test.each([
  [1917, '大小闰小大小大大小大大小大小'],
  [1922, '大小大大小闰小大小小大小大大'],
  [1933, '小大大小大闰大小大小大小小大'],
  [1953, '小大小小大大小大大小大小'],
  [1954, '大小大小小大小大大小大大'],
  [1955, '小大小闰大小小大小大小大大大'],
  [1987, '大小大小大大闰小大大小大小小'],
  [1998, '大小小大小闰小大大小大大小大'],
  [2012, '大小大大闰小大小大小大小大小'],
  [2018, '小大小大小小大小大小大大'],
  [2026, '大小大小小大小小大大大小'],
  [2027, '大大小大小小大小小大大小'],
  [2029, '大大小大小大小大小小大大'],
  [2030, '小大小大大小大小大小大小'],
  [2070, '小大小大小小大小大大小大'],
  [2097, '大小大小小大小小大大小大'],
])('the lunar months of %i are as long as almanacs say', (year, months) => {
  expect(monthsOf(year)).toBe(months);
});

test('lunar years begin on the days that almanacs give', () => {
  const day = new Date(Date.UTC(1900, 0, 31));
  const beginnings = new Map(
    LUNAR_INFO.map((_, i) => {
      for (const sign of monthsOf(1900 + i).replace(/闰/g, '')) {
        day.setUTCDate(day.getUTCDate() + (sign === '大' ? 30 : 29));
      }
      return [1901 + i, day.toISOString().slice(0, 10)];
    }),
  );
  const published = [
    ...['1912-02-18', '1925-01-24', '1949-01-29', '1975-02-11', '2000-02-05', '2025-01-29'],
    ...['2050-01-23', '2075-02-15', '2100-02-09', '2101-01-29'],
  ];
  expect(published.map((one) => beginnings.get(Number(one.slice(0, 4))))).toEqual(published);
});
