import { afterEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { readWeather } from '../state/read-hut';
import { ensure } from '../state/state';
import { refreshWeather } from './weather-request';

vi.mock('../../shell/page/render');
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('where the phone finds no place, the hut looks again after half an hour, and never against a no', async () => {
  vi.useFakeTimers();
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  let code = 2;
  const asked = vi.fn((_: unknown, fail: (error: object) => void) =>
    fail({ code, PERMISSION_DENIED: 1 }),
  );
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: asked } });
  const afterPages = async () => {
    for (let page = 0; page < 3; page++) await refreshWeather(false);
    return asked.mock.calls.length;
  };
  ensure().weather = readWeather({ text: '', city: '杭州市' });
  expect(ensure().weather?.text).toBe('晴');
  expect(await afterPages()).toBe(1);
  vi.advanceTimersByTime(1_800_000);
  code = 1;
  expect(await afterPages()).toBe(2);
  vi.advanceTimersByTime(1_800_000);
  expect(await afterPages()).toBe(2);
});
