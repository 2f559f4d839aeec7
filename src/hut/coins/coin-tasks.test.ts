import { afterEach, expect, test, vi } from 'vitest';
import { ensure } from '../state/state';
import { claimCoinTask, coinDayReset } from './coin-tasks';

vi.mock('../../shell/frame/toast', () => ({ toast: () => {} }));
vi.mock('../../shell/page/render');
vi.mock('../sound/cues', () => ({ sfx: () => {} }));
vi.stubGlobal('document', { addEventListener: () => {} });

afterEach(() => void vi.useRealTimers());

test('a day is paid for once, however often the clock of the phone comes back to it', () => {
  const coins = ['2026-12-04', '2026-12-05', '2026-12-04', '2026-12-05'].map((day) => {
    vi.useFakeTimers({ now: new Date(`${day}T12:00`) });
    coinDayReset().feedDone = true;
    claimCoinTask('feed');
    return ensure().coins;
  });
  expect(coins).toEqual([125, 130, 130, 130]);
});
