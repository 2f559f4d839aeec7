/*
 * Tests the parts of the journey that work without a page: how failures are put into words, how
 * raw replies become standings and steps, and how long a cached overview may be shown. The regions
 * are given once in their raw form and go through `readOverview`, so reading and reckoning are
 * checked together.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { writeStored } from '../../core/base/storage';
import { HOUR } from '../../core/base/time';
import { Store } from '../../core/document/store';
import { ApiError } from '../../core/server/request';
import { errText, isAuthError } from './failures';
import { KEY_OVERVIEW } from './keys';
import { readCache, writeCache } from './overview-cache';
import { readOverview } from './read-travel';
import { barWidth, currentStage, daysLeft, shownRegions, topRegion, totalVotes } from './standings';

const OTHERWISE = '操作失败，请稍后重试';

// A status of 401 wins over the code in the reply, and a code wins over the general words. The
// text `constructor` is a property of every plain object, so a careless lookup by message would
// find something there.
test.each([
  [null, OTHERWISE],
  [new ApiError('没有权限', 401, { error: 'quota' }), '登录后参与活动'],
  [new ApiError(OTHERWISE, 400, { error: 'quota' }), '今日投票已达每日上限，请明天再来'],
  [new Error('travel: BAD_CODE'), '地区信息有误，请刷新后重试'],
  [new Error('not  enough votes'), '没有更多票数了，先完成旅行任务领取票数'],
  [new Error('Failed to fetch'), '网络不稳定，请稍后重试'],
  [new Error('Bad Gateway'), '服务暂时不可用，请稍后再试'],
  [new Error('活动人数太多'), '活动人数太多'],
  [new Error('constructor'), OTHERWISE],
])('%s is told as "%s"', (error, words) => {
  expect(errText(error)).toBe(words);
});

test('only a lost session ends the sign-in', () => {
  // Neither a 400 with a code that speaks of a token nor a 500 may sign the member out. The plain
  // error counts by its words alone.
  const errors = [
    new ApiError('', 401, null),
    new ApiError(OTHERWISE, 403, { error: 'session_gone' }),
    new Error('Token expired'),
    new ApiError(OTHERWISE, 400, { error: 'bad_token' }),
    new ApiError('服务器繁忙', 500, null),
  ];
  expect(errors.map(isAuthError)).toEqual([true, true, true, false, false]);
});

/**
 * Deliberately uneven: a code and a count in the wrong type, a missing rank, and `hot` once as
 * true and once as 1.
 */
const regions = [
  { code: '1', name: '云南', short: '滇', votes: 5, rank: 2 },
  { code: 2, name: 'Yunnan', short: 'YN', votes: '7', rank: 1, hot: true },
  { code: '3', name: '福建', short: '闽', votes: 7, hot: 1 },
];
const data = readOverview({ regions, totalVotes: 0, season: { endDays: null } });

test('the standing is made from what the server sends', () => {
  // Regions 2 and 3 both have 7 votes, so the one that comes first must lead.
  expect(topRegion(data)?.code).toBe('2');
  // The server's 0 counts as not told, and the sum is made from the regions: 5 + 7 + 7 = 19.
  expect(totalVotes(data)).toBe(19);
  // An `endDays` of null reads as 0 days, while a reply without a season leaves the end unknown.
  expect([daysLeft(data.season), daysLeft(readOverview({}).season)]).toEqual([0, null]);
  // 90 of 40 would be 225 per cent and is held at 100; a negative count gives 0.
  expect([barWidth(90, 40), barWidth(-1, 40)]).toEqual([100, 0]);
});

test.each([
  [{ regionAll: false, search: '' }, '23'],
  [{ regionAll: false, search: ' ' }, '23'],
  [{ regionAll: true, search: '' }, '231'],
  [{ regionAll: true, search: ' yn ' }, '2'],
  [{ regionAll: true, search: '滇' }, '1'],
])('%o finds the regions %s', (search, codes) => {
  // Codes have one character each, so `231` spreads into the expected order. A single blank opens
  // the search but is trimmed away, and thus matches every hot region.
  expect(shownRegions(data, search).map(({ code }) => code)).toEqual([...codes]);
});

test.each([
  [{ spent: 3, tasks: [{ done: true }] }, '1', 0],
  [{ spent: 0, tasks: [{ done: true, claimed: true }] }, '1', 1],
  [{ spent: 3 }, '3', 1],
  [{ spent: 3 }, '', 1],
  [{ spent: 3 }, '1', 2],
])('with %o and region "%s" the member is at step %i', (me, code, stage) => {
  // An unclaimed reward sends the member back to step 0 even after voting. Step 2 needs spent
  // votes and a ranked region: region 1 has rank 2, region 3 has none.
  expect(currentStage(readOverview({ regions, me }), code)).toBe(stage);
});

afterEach(() => {
  // Runs after a failed test too, so the fake clock does not leak into the next one.
  vi.useRealTimers();
});

test('the last overview shows for six hours, and to its own account only', () => {
  vi.useFakeTimers({ now: Date.parse('2026-12-01') });
  // The store's own object: setting `uid` on it below is what changes the account.
  const { me } = Store.get();
  const data = { regions: [] };
  me.uid = 'u1';
  writeCache(data);
  vi.advanceTimersByTime(6 * HOUR);
  // Exactly six hours is still in time; the single millisecond added further down is too much.
  expect(readCache()).toEqual(data);
  me.uid = 'u2';
  expect(readCache()).toBeNull();
  me.uid = 'u1';
  vi.advanceTimersByTime(1);
  expect(readCache()).toBeNull();

  // Former versions wrote no account.
  writeStored(KEY_OVERVIEW, { at: Date.now(), data });
  // An entry without an account is accepted for whoever is signed in.
  expect(readCache()).toEqual(data);
  writeStored(KEY_OVERVIEW, { at: Date.now(), data: { ok: true } });
  // Fresh, but its data has no regions, so it is not taken for an overview.
  expect(readCache()).toBeNull();
});
