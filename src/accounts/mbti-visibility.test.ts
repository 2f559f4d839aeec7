import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { record } from '../core/base/read';
import { writeKey } from '../core/base/storage';
import { DAY, MIN } from '../core/base/time';
import { Store } from '../core/document/store';
import { isMbtiShown } from '../profiles/personality-shown';
import { openDialog } from '../shell/frame/dialog';
import { resendMbtiLater, toggleMbti } from './mbti-visibility';

vi.mock('../shell/frame/dialog');
vi.mock('../shell/frame/toast');
vi.mock('../shell/frame/when-free', () => ({ whenFree: (show: () => void) => show() }));
vi.mock('../shell/page/render');

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a choice that did not arrive is sent the same day, and asked about later', async () => {
  vi.stubGlobal('window', globalThis);
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  Store.get().me.uid = 'u1';
  const server = { uid: 'u1', mbtiShow: true };
  let isReachable = false;
  API.me = async () => ({ ...server });
  API.req = async (_, options) => {
    if (!isReachable) throw new Error();
    Object.assign(server, { mbtiShow: record(options?.body).show });
  };
  const later = async (span: number) => {
    vi.setSystemTime(Date.now() + span);
    isReachable = true;
    resendMbtiLater();
    await vi.advanceTimersByTimeAsync(MIN);
    isReachable = false;
    return [isMbtiShown(), server.mbtiShow];
  };

  toggleMbti();
  expect(await later(MIN)).toEqual([false, false]);
  toggleMbti();
  expect(await later(20 * DAY), 'it may have been hidden anew on another phone').toEqual([
    false,
    false,
  ]);
  expect(openDialog).toHaveBeenCalledTimes(1);
  vi.mocked(openDialog).mock.calls[0]?.[0].onOk?.('');
  expect(await later(MIN)).toEqual([true, true]);
  expect(openDialog).toHaveBeenCalledTimes(1);

  // Earlier versions did not say when it was made.
  writeKey('qnl.sv.mbtiUnsent', 'u1');
  writeKey('qnl.sv.mbtiShow', '0');
  expect(await later(MIN)).toEqual([true, true]);
  expect(openDialog).toHaveBeenCalledTimes(2);
});
