import { expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { ensure } from './state';
import { save } from './sync';

test('two phones that are used by turns keep what either has earned', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('document', { addEventListener() {} });
  Store.get().me.uid = 'u1';
  API.token = 'signed in';
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  let copy: Record<string, unknown> | null = null;
  vi.spyOn(API, 'zhiriState').mockImplementation(async () => ({ state: copy }));
  vi.spyOn(API, 'zhiriSave').mockImplementation(async (state) => {
    copy = JSON.parse(JSON.stringify(state));
  });

  for (const round of [1, 2, 3]) {
    ensure().coins += 5;
    save();
    await vi.advanceTimersByTimeAsync(30_000);
    expect(copy).toMatchObject({ coins: 120 + round * 15 - 10 });
    // The other phone.
    copy = { ...(copy ?? {}), coins: 120 + round * 15 };
  }
  vi.unstubAllGlobals();
  vi.useRealTimers();
});
