/*
 * Checks that frame lengths in microseconds come out as milliseconds between 80 and 2000, and as
 * 100 when missing or zero.
 */
import { expect, test } from 'vitest';
import { durationOf } from './play-gif';

test('each picture of a GIF stands long enough to be seen, and none for ever', () => {
  const rows: [microseconds: number | null, ms: number][] = [
    [null, 100],
    [0, 100],
    [30_000, 80],
    [120_400, 120],
    [5_000_000, 2000],
  ];
  for (const [duration, ms] of rows) expect(durationOf({ duration })).toBe(ms);
});
