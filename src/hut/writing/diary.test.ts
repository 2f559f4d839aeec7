import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readWeather } from '../state/read-hut';
import { newHut } from '../state/record';
import { ensure } from '../state/state';
import { diarySnapshot } from './diary';

vi.mock('../../shell/page/render');

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-01-05T14:00') });
  vi.stubGlobal('document', { addEventListener() {} });
  Object.assign(ensure(), newHut(), { name: '阿汐', named: true, roomStart: Date.now() });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const firstWords = () => diarySnapshot(0).body.slice(0, 6);

test('she writes of the sky once she has seen it, and leaves it out where nobody can tell', () => {
  const hut = ensure();
  const yesterday = { weather: readWeather({ text: '雨' }), weatherAt: Date.now() - 86_400_000 };
  Object.assign(hut, yesterday, { weatherAsked: true });
  expect(firstWords(), 'the app was open overnight').toBe('搬进来第一天');
  hut.weatherLoading = true;
  expect(firstWords()).toBe('搬进来第一天');
  const weather = readWeather({ text: '晴', temp: 16, city: '杭州市' });
  Object.assign(hut, { weather, weatherAt: Date.now(), weatherLoading: false });
  expect(firstWords()).toBe('杭州晴，16');

  hut.diarySnap = {};
  Object.assign(hut, { weather: null, weatherLog: {}, weatherError: 'denied' });
  expect(firstWords()).toBe('搬进来第一天');
  Object.assign(hut, { weather, weatherAt: Date.now() });
  expect(firstWords()).toBe('搬进来第一天');
});
