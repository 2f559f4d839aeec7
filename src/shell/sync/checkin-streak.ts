import { DAY, serverDayKey } from '../../core/base/time';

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
  const start = startOf(last);
  if (!days.has(last) || !start) return 0;
  let run = 1;
  while (run < MOST && days.has(serverDayKey(start - run * DAY))) run++;
  return run;
}

/** The run is over, and the next check-in is the first of another. */
export function hasMissedADay(account: { lastCheckin?: string; serverDay?: string }): boolean {
  const last = startOf(account.lastCheckin);
  return last > 0 && startOf(account.serverDay) - last > DAY;
}

/** 0 for what is no day. */
function startOf(day = ''): number {
  return /^\d+-\d+-\d+$/.test(day)
    ? Date.parse(`${day.replace(/\b\d\b/g, '0$&')}T00:00+08:00`) || 0
    : 0;
}
