import { afterEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { loadChat, loadStatusOnly } from './load';
import { chatUi } from './ui';

vi.mock('../../shell/render');
afterEach(() => void vi.restoreAllMocks());

test('a list of talks that did not come in does not shut the talk that has', async () => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  vi.spyOn(API, 'aiHistory').mockResolvedValue({ messages: [] });
  vi.spyOn(API, 'aiProactive').mockResolvedValue({ skipped: true });
  let fail = (_: Error): void => {};
  const slow = new Promise<never>((_, reject) => {
    fail = reject;
  });
  vi.spyOn(API, 'aiStatus')
    .mockReturnValueOnce(slow)
    .mockResolvedValue({ enabled: true, configured: true, eligible: true });

  const list = loadStatusOnly();
  await loadChat();
  fail(new Error('连不上'));
  await list;
  expect(chatUi()).toMatchObject({ error: '', status: { enabled: true } });
});
