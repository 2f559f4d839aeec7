import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { Store } from '../../core/store';
import type { DialogOptions } from '../../shell/dialog';
import { ui } from '../../shell/ui';
import { ensure } from '../state/state';
import { chatBuyExtra, maybeOfferChatPurchase } from './buy';
import { readStatus } from './status';
import { chatUi } from './ui';

const { asked, said } = vi.hoisted(() => ({
  asked: vi.fn<(question: DialogOptions) => void>(),
  said: vi.fn(),
}));
vi.mock('../../shell/dialog', () => ({ openDialog: asked }));
vi.mock('../../shell/toast', () => ({ toast: said, toastError: said }));
vi.mock('../../shell/render');

beforeEach(() => {
  vi.useFakeTimers();
  ui.view = 'zhiri';
  ensure().pane = 'chat';
  chatUi().status = readStatus({ enabled: true, configured: true, eligible: true });
});
afterEach(() => void vi.useRealTimers());

test('more words are offered in the hut, not over whatever the member has gone on to', () => {
  maybeOfferChatPurchase();
  vi.runAllTimers();
  expect(asked).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(10_000);
  maybeOfferChatPurchase();
  ui.view = 'community';
  vi.runAllTimers();
  expect(asked).toHaveBeenCalledTimes(1);
});

test('a purchase that fails late is no matter of the next account', async () => {
  vi.spyOn(API, 'aiBuyExtra').mockImplementation(async () => {
    Store.get().me.uid = 'somebody else';
    throw new Error('服务器忙');
  });
  chatBuyExtra();
  await asked.mock.lastCall?.[0].onOk?.('');
  await vi.runAllTimersAsync();
  expect(said).not.toHaveBeenCalled();
});
