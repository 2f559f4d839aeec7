import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../../core/api';
import { writeStored } from '../../../core/base/storage';
import { DAY, HOUR } from '../../../core/base/time';
import { ApiError } from '../../../core/server/request';
import { toast } from '../../../shell/frame/toast';
import { belongings } from '../../../shell/state/belongings';
import { todayKey } from '../days';
import { loadHome } from '../load';
import { resetState, state } from '../state';
import { setWords, wordsIn } from '../written';
import { moodHTML } from './card';
import { chosenMood, clearData, recordFor, submitMood } from './diary';
import {
  flushPending,
  isClearingDue,
  keepMoodWhenHidden,
  pendingMoods,
  repeatClearing,
} from './sync';

vi.mock('../../../shell/page/render');
vi.mock('../../../shell/frame/toast');

let answer: () => Promise<object>;
const sent: unknown[] = [];

beforeEach(() => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  resetState();
  state.selDate = todayKey();
  sent.length = 0;
  API.req = (_, options) => {
    sent.push(options?.body);
    return answer();
  };
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a mood that waited stays on the page when the server takes it without a word about the week', async () => {
  const date = todayKey();
  answer = () => Promise.reject(new Error());
  state.selectedMood = 2;
  setWords(`mood ${date}`, '下雨');
  await submitMood();
  expect(recordFor(date)).toMatchObject({ value: 2, note: '下雨', local: true });
  answer = () => Promise.resolve({ ok: true });
  await flushPending();
  expect(sent[1]).toEqual({ value: 2, note: '下雨', date });
  expect(pendingMoods.read()).toEqual([]);
  expect(recordFor(date)).toMatchObject({ value: 2, note: '下雨' });
  expect(recordFor(date)?.local).toBeUndefined();
});

test('a clearing that the server refuses is told, and the diary goes on', async () => {
  const date = todayKey();
  state.mood.week = [{ date, value: 4, note: '', ts: 1, recorded: true }];
  const refusal = new ApiError('', 409, { message: '记录正在被核查' });
  answer = () => Promise.reject(refusal);
  clearData('mood');
  clearData('mood');
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('心情记录没有清除：记录正在被核查'));
  expect(recordFor(date)?.value).toBe(4);
  answer = () => Promise.resolve({ ok: true });
  state.selectedMood = 2;
  await submitMood();
  expect(sent.at(-1)).toEqual({ value: 2, date });
  expect(sent).toHaveLength(2);
});

test.each([
  [
    'nothing was noted since',
    1,
    [
      { value: 4, ago: 1 },
      { value: 0, ago: 0 },
    ],
    true,
  ],
  [
    'another phone has noted something since',
    1,
    [
      { value: 4, ago: 1 },
      { value: 2, ago: 0 },
    ],
    false,
  ],
  ['it may have, weeks ago', 20, [], false],
])('a clearing that waited for days, while %s', async (_, asked, found, isSent) => {
  const dayAgo = (days: number) =>
    new Date(Date.now() + 8 * HOUR - days * DAY).toISOString().slice(0, 10);
  const week = found.map(({ value, ago }) => ({ value, date: dayAgo(ago) }));
  writeStored('qnl.mental.clear.me', { isDue: true, day: dayAgo(asked) });
  for (const letGo of belongings) letGo();
  const paths: string[] = [];
  API.req = async (path) => {
    paths.push(path);
    return { mood: { week } };
  };
  await repeatClearing();
  expect(paths.includes('/api/mental/mood/clear')).toBe(isSent);
  expect(isClearingDue()).toBe(false);
});

test('the demonstration clears its moods, and has no server to ask', async () => {
  vi.mocked(API.isRemote).mockReturnValue(false);
  answer = () => Promise.reject(new ApiError('', 404, null));
  state.selectedMood = 2;
  await submitMood();
  clearData('mood');
  clearData('mood');
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('心情记录已清除'));
  expect(recordFor(todayKey())).toBeNull();
});

test('a mood that has waited gives way to a newer one of another phone, not to itself', async () => {
  const date = todayKey();
  const waiting = [
    { value: 2, note: '下雨', ts: 1000, date, before: { value: 4, note: '' } },
    { value: 3, note: '', ts: 2000, date, before: { value: 2, note: '下雨' } },
  ];
  const record = { value: 5, note: '', ts: 3000, recorded: true, date };
  answer = () => Promise.resolve({ ok: true });
  const sentAfter = async (known: typeof record) => {
    sent.length = 0;
    pendingMoods.save(waiting);
    await flushPending(known);
    return sent.map((mood) => (mood as { value: number }).value);
  };
  expect(await sentAfter(record)).toEqual([]);
  expect(await sentAfter({ ...record, ts: 1500 })).toEqual([3]);
  // It stood there before, and the phone's clock is slow.
  expect(await sentAfter({ ...record, value: 4 })).toEqual([2, 3]);
  // The first has arrived, and only its answer was lost.
  expect(await sentAfter({ ...record, value: 2, note: '下雨' })).toEqual([2, 3]);
});

test('whoever chooses another mood while one is being sent keeps their choice', async () => {
  state.selectedMood = 2;
  answer = async () => {
    state.selectedMood = 4;
    return { ok: true };
  };
  await submitMood();
  expect([recordFor(todayKey())?.value, chosenMood()]).toEqual([2, 4]);
});

test('midnight takes neither the field nor the words from whoever is writing', async () => {
  const evening = '2026-01-05';
  Object.assign(state, { isLoaded: true, moodDate: evening, selDate: evening });
  setWords(`mood ${evening}`, '窗外有人在放烟花');
  vi.useFakeTimers({ now: new Date(2026, 0, 6, 0, 1) });
  expect(moodHTML().text).toContain(`data-words="mood ${evening}"`);
  answer = () => Promise.resolve({ ok: true });
  await loadHome();
  expect(moodHTML().text).toContain('data-words="mood 2026-01-06"');
  expect(wordsIn('mood 2026-01-06')).toBe('窗外有人在放烟花');
});

test('a mood on its way to the server outlives the app', () => {
  const page = Object.assign(new EventTarget(), { hidden: true });
  vi.stubGlobal('document', page);
  keepMoodWhenHidden();
  answer = () => new Promise(() => {});
  state.selectedMood = 3;
  void submitMood();
  page.dispatchEvent(new Event('visibilitychange'));
  expect(pendingMoods.read()).toMatchObject([{ value: 3, date: todayKey() }]);
});
