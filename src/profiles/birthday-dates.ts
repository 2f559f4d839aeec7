import type { User } from '../core/records';
import { LUNAR_INFO } from './lunar-years';

/** Birthdays are kept by either calendar. Months and days are counted from 1, and 0 is one not given. */
export type Calendar = 'solar' | 'lunar';

const LUNAR_MONTH_NAMES: readonly string[] = [
  ...['正月', '二月', '三月', '四月', '五月', '六月'],
  ...['七月', '八月', '九月', '十月', '冬月', '腊月'],
];

const DIGITS = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十'];

/** 初一 to 三十. */
const LUNAR_DAY_NAMES: readonly string[] = [
  ...DIGITS.map((digit) => `初${digit}`),
  ...DIGITS.slice(0, 9).map((digit) => `十${digit}`),
  '二十',
  ...DIGITS.slice(0, 9).map((digit) => `廿${digit}`),
  '三十',
];

const FIRST_LUNAR_YEAR = 1900;
/** A leap year, so that nobody is denied the 29th of February for keeping their year to themselves. */
const ANY_YEAR = 2000;

export function calendarOf(value: string | undefined): Calendar {
  return value === 'lunar' ? 'lunar' : 'solar';
}

export function bdayMonthDays(calendar: Calendar, year: number, month: number): number {
  if (!month) return 0;
  if (calendar === 'solar') return new Date(Date.UTC(year || ANY_YEAR, month, 0)).getUTCDate();
  if (!year) return 30;
  const months = LUNAR_INFO[year - FIRST_LUNAR_YEAR] ?? 0;
  return months & (0x10000 >> month) ? 30 : 29;
}

export function bdayMonthLabel(calendar: Calendar, month: number): string {
  if (!month) return '';
  return (calendar === 'lunar' && LUNAR_MONTH_NAMES[month - 1]) || `${month} 月`;
}

export function bdayDayLabel(calendar: Calendar, day: number): string {
  if (!day) return '';
  return (calendar === 'lunar' && LUNAR_DAY_NAMES[day - 1]) || `${day} 日`;
}

export function bdayText(calendar: Calendar, month: number, day: number): string {
  if (!month || !day) return '';
  if (calendar === 'solar') return `${month}月${day}日`;
  return `农历${bdayMonthLabel(calendar, month)}${bdayDayLabel(calendar, day)}`;
}

/** Month and day of another member, unless they keep them to themselves. */
export function shownBirthday({ birthday }: User): string {
  return birthday?.show === false ? '' : (birthday?.text ?? '');
}
