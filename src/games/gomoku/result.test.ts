/*
 * Checks that the result card withdraws its coins once midnight has passed since the game ended.
 */
import { expect, test, vi } from 'vitest';
import type { GomokuRecord } from './history';
import { resultHTML } from './result';
import { gomokuCoins } from './reward';
import { gomokuState } from './state';

vi.mock('../hub/layer');

test('a card that stands open overnight offers no coins of yesterday', () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 5, 23, 59) });
  gomokuCoins.count('win');
  gomokuState.pays = true;
  const record: GomokuRecord = {
    ...{ r: 'win', t: Date.now(), n: 9, d: '简单', by: '', reason: '' },
    ...{ mv: [], line: [] },
  };
  // Renders afresh on each call, since the card compares the record's day with the clock at that
  // moment.
  const offers = () => resultHTML(record).text.includes('领取本局 +10 金币');
  expect(offers()).toBe(true);
  vi.setSystemTime(new Date(2026, 0, 6, 0, 1));
  expect(offers()).toBe(false);
  expect(resultHTML(record).text).toContain('已过零点');
  vi.useRealTimers();
});
