import { afterEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { readWeather } from '../state/read-hut';
import { newHut } from '../state/record';
import { ensure } from '../state/state';
import { weatherFor, weatherText } from './weather';
import { refreshWeather } from './weather-request';

vi.mock('../../shell/page/render');
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/** The phone finds no place: 1 is a refusal, 2 a failure. */
function findNoPlace(code: () => number) {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  const asked = vi.fn((_: unknown, fail: (error: object) => void) =>
    fail({ code: code(), PERMISSION_DENIED: 1 }),
  );
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: asked } });
  return asked;
}

test('where the phone finds no place, the hut looks again after half an hour, and never against a no', async () => {
  vi.useFakeTimers();
  let code = 2;
  const asked = findNoPlace(() => code);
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

test.each([
  ['the night before', '2026-07-04T23:00', '07-05', 2, '本地 · 大雪', true],
  ['in January, and refused since', '2026-01-20T09:00', '07-06', 1, '开启定位', false],
  ['in January, and out of reach since', '2026-01-20T09:00', '07-07', 2, '看天气', false],
  ['by a clock that was a year ahead', '2027-07-08T08:00', '07-08', 2, '看天气', false],
])('it snowed %s', async (_, seen, today, code, pill, snows) => {
  vi.useFakeTimers({ now: new Date(`2026-${today}T09:00`) });
  const asked = findNoPlace(() => code);
  const snow = { weather: readWeather({ text: '大雪' }), weatherAt: Date.parse(seen) };
  Object.assign(ensure(), newHut(), snow, { weatherAsked: true });
  await refreshWeather(false);
  expect(asked).toHaveBeenCalled();
  expect(weatherText()).toBe(pill);
  expect(weatherFor(Date.now()).text === '大雪').toBe(snows);
});
