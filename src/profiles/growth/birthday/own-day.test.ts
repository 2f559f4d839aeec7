import { expect, test } from 'vitest';
import { timeLeft } from './own-day';

test.each([
  ['2026-11-20T22:30:00+08:00', '1 小时 29 分'],
  ['2026-11-20T23:59:59+08:00', '0 小时 0 分'],
  ['2026-11-20T00:00:00+08:00', '23 小时 59 分'],
])('what is left of the birthday at %s', (now, left) => {
  expect(timeLeft(Date.parse(now))).toBe(left);
});
