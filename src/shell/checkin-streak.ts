import { DAY } from '../core/time';

/** Longer runs are not counted. */
const MOST = 401;

/**
 * The unbroken run of days that ends with the last check-in, from the server's list of days. The
 * server names days in Chinese time, such as 2026-1-5 for the 5th of January.
 */
export function streakFromCheckinDays(account: {
  checkinDays?: readonly string[];
  lastCheckin?: string;
}): number {
  const days = new Set(account.checkinDays);
  const last = account.lastCheckin ?? '';
  const [, year, month, day] = /^(\d+)-(\d+)-(\d+)$/.exec(last) ?? [];
  if (!days.has(last) || !year) return 0;
  const start = Date.UTC(Number(year), Number(month) - 1, Number(day));
  let run = 1;
  while (run < MOST && days.has(dayKey(start - run * DAY))) run++;
  return run;
}

function dayKey(midnight: number): string {
  const date = new Date(midnight);
  return [date.getUTCFullYear(), date.getUTCMonth() + 1, date.getUTCDate()].join('-');
}
