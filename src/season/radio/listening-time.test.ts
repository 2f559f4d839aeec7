import { expect, test, vi } from 'vitest';

const apiPost = vi.hoisted(() => vi.fn(async () => ({ ok: true })));
vi.mock('../server', () => ({ apiPost }));

import { countSecond, forgetSeconds } from './listening-time';
import { readLocal, session } from './state';

test('every minute of listening counts, though the clock of a page is never quite right', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  vi.stubGlobal('document', { hidden: false });
  Object.assign(session, { state: { ...readLocal(), playing: true }, remote: true });
  const listen = async (seconds: number, tick: number): Promise<number> => {
    forgetSeconds();
    apiPost.mockClear();
    for (let i = 0; i < seconds; i++) {
      vi.advanceTimersByTime(tick);
      countSecond();
      await Promise.resolve();
      await Promise.resolve();
    }
    return apiPost.mock.calls.length;
  };
  expect(await listen(60 * 9 + 59, 999.9)).toBe(9);
  expect(await listen(60 * 9 + 59, 1000.1)).toBe(9);
  // A page that catches up with lost ticks has not listened longer.
  expect(await listen(60 * 10, 500)).toBeLessThan(6);
  vi.useRealTimers();
});
