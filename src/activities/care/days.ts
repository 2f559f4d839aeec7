import { dayKey, HOUR } from '../../core/base/time';

/** The community's day, as the zone's records name it: 2026-01-05. It is China's, wherever the member is. */
export function todayKey(): string {
  return new Date(Date.now() + 8 * HOUR).toISOString().slice(0, 10);
}

/** Seven days, this one at the end. Counted in dates, since a day may have 23 hours. */
export function weekUpTo(last: string): string[] {
  const [year = Number.NaN, month = Number.NaN, day = Number.NaN] = last.split('-').map(Number);
  return Array.from({ length: 7 }, (_, i) =>
    dayKey(new Date(year, month - 1, day - 6 + i).getTime()),
  );
}

/** 1/5 */
export function shortDate(key: string): string {
  const parts = key.split('-').map(Number);
  return parts.length === 3 ? `${parts[1]}/${parts[2]}` : '';
}

/** 周一; that of today for what is no day. */
export function weekdayLabel(key: string): string {
  const [year = Number.NaN, month = Number.NaN, day] = key.split('-').map(Number);
  const date = new Date(year, month - 1, day);
  return `周${'日一二三四五六'[(Number.isNaN(date.getTime()) ? new Date() : date).getDay()]}`;
}
