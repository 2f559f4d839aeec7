import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { blankChat } from '../core/base/blank';
import { Store } from '../core/document/store';
import { belongings } from '../shell/state/belongings';
import { ui } from '../shell/state/ui';
import { openHistory } from './history';

beforeEach(() => {
  Store.data = null;
  Store.resetAccount();
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
});

test('a group that both know tells its past to the next member, too, while the last still waits for it', () => {
  const ask = vi.spyOn(API, 'messages').mockReturnValue(new Promise(() => {}));
  Store.get().chats = [{ ...blankChat(), id: 'g1' }];
  void openHistory('g1');
  void openHistory('g1');
  expect(ask).toHaveBeenCalledTimes(1);
  for (const letGo of belongings) letGo();
  void openHistory('g1');
  expect(ask).toHaveBeenCalledTimes(2);
});

test('while the server is away an open chat asks for its past ever more seldom', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('document', {
    hidden: false,
    querySelector: () => null,
    getElementById: () => null,
  });
  const ask = vi.spyOn(API, 'messages').mockRejectedValue(new Error());
  ask.mockClear();
  Store.get().chats = [{ ...blankChat(), id: 'g2' }];
  Object.assign(ui, { view: 'chat', chatId: 'g2' });
  void openHistory('g2');
  await vi.advanceTimersByTimeAsync(30_000);
  expect(ask.mock.calls.length).toBeGreaterThan(2);
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(ask.mock.calls.length).toBeLessThan(40);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
