import { expect, test, vi } from 'vitest';
import { belongings } from '../shell/state/belongings';
import { askForTest } from './for-test';
import { setName } from './naming';
import { forgetAll } from './state/state';

vi.mock('../shell/page/render');
vi.mock('../shell/frame/toast');
vi.mock('../shell/frame/wait', () => ({ showWait: () => ({}), hideWait: () => true }));

test('the test that was asked for opens after the first name, but not for the next member on this phone', async () => {
  vi.useFakeTimers();
  const open = vi.fn();
  vi.stubGlobal('window', { QNL_SV: { open } });
  for (const leaves of [true, false]) {
    forgetAll();
    const asked = askForTest(open, () => {});
    await vi.runAllTimersAsync();
    await asked;
    if (leaves) for (const letGo of belongings) letGo();
    setName('阿汐');
    await vi.runAllTimersAsync();
    expect(open).toHaveBeenCalledTimes(leaves ? 0 : 1);
  }
  vi.unstubAllGlobals();
  vi.useRealTimers();
});
