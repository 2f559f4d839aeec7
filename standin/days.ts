export const MIN = 60_000;
export const HOUR = 60 * MIN;
export const DAY = 24 * HOUR;

/** The community's day at that time, as its keys are written: 2026-1-5. It lives in UTC+8. */
export function dayKey(ts: number): string {
  const day = new Date(ts + 8 * HOUR);
  return `${day.getUTCFullYear()}-${day.getUTCMonth() + 1}-${day.getUTCDate()}`;
}

/** The Monday that the week began with. */
export function weekKey(ts: number): string {
  const weekday = (new Date(ts + 8 * HOUR).getUTCDay() + 6) % 7;
  return dayKey(ts - weekday * DAY);
}

export function runOfDays(days: readonly string[], now: number): number {
  const listed = new Set(days);
  let from = now;
  if (!listed.has(dayKey(from))) from -= DAY;
  let run = 0;
  while (listed.has(dayKey(from - run * DAY))) run++;
  return run;
}
