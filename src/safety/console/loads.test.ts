import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { writeKey } from '../../core/base/storage';
import { ApiError, type ReqOptions } from '../../core/server/request';
import { newUi, ui } from '../../shell/state/ui';
import { adminMinorRefresh } from './minors/zone';
import { readOverview } from './overview';
import { beginSession } from './session';
import {
  ADMIN_CACHE_KEY,
  adminCacheRestore,
  adminRefresh,
  adminRefreshAnew,
  markHandled,
} from './sync';

const said: string[] = [];
vi.mock('../../shell/page/render', () => ({ render: () => {} }));
vi.mock('../../shell/page/navigate', () => ({ go: () => {} }));
vi.mock('../../shell/frame/toast', () => ({ toast: (words: string) => said.push(words) }));
vi.stubGlobal('document', { querySelector: () => null });
vi.useFakeTimers();

/** What the server says to each request in turn: a reply, a status, or nothing at all. */
type Answer = object | number | 'nothing';

const req = vi.spyOn(API, 'req');

function answers(...all: Answer[]): void {
  req.mockImplementation(async () => {
    const answer = all.shift() ?? 'nothing';
    if (answer === 'nothing') throw new Error('请求超时，请检查网络后重试');
    if (typeof answer === 'number') throw new ApiError('', answer, null);
    return answer;
  });
}

const timeouts = () => req.mock.calls.map(([, options]) => (options as ReqOptions).timeout);

beforeEach(() => {
  vi.clearAllTimers();
  req.mockReset();
  said.length = 0;
  API.mode = 'remote';
  Object.assign(ui, newUi());
  beginSession('secret');
});

const REPORT = { id: 'r1', type: 'comment', status: 'open' };
const OVERVIEW = { open: 1, users: [], reports: [REPORT] };

test('an overview that left the server before a decision does not offer it again', async () => {
  let arrive = (_: object) => {};
  req.mockImplementationOnce(() => new Promise((done) => (arrive = done)));
  ui.adminCache = readOverview(OVERVIEW);
  const loading = adminRefresh();
  markHandled({ list: 'reports', id: 'r1', act: 'ignore' });
  arrive(OVERVIEW);
  await loading;
  expect(ui.adminCache.reports[0]).toMatchObject({ status: 'done', act: 'ignore' });
});

test('answers to an earlier session are not shown to the next', async () => {
  let arrive = (_: object) => {};
  req.mockImplementationOnce(() => new Promise((done) => (arrive = done)));
  const loading = adminRefresh();
  beginSession('another');
  arrive(OVERVIEW);
  await loading;
  expect(ui.adminCache).toBeNull();
  expect(ui.adminRefreshBusy).toBe(false);
});

test('a failed load is repeated once; a refused password ends the session', async () => {
  answers(500, 'nothing', 500, 403);
  await adminRefresh();
  expect(ui.adminError).toBe('后台刷新失败（HTTP 500）');
  await vi.advanceTimersByTimeAsync(2500);
  expect(said).toEqual(['网络较慢，后台数据暂未同步']);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(req).toHaveBeenCalledTimes(2);
  await adminRefresh();
  await adminRefresh();
  expect(ui).toMatchObject({ adminAuthed: false, adminPass: '', adminCache: null });
});

test.each<[string, object | string, boolean]>([
  ['an hour old', { ts: -3_600_000, data: OVERVIEW }, true],
  ['a day and a minute old', { ts: -86_460_000, data: OVERVIEW }, false],
  ['without members', { ts: 0, data: { reports: [] } }, false],
  ['broken', '{"ts":1', false],
])('a stored overview: %s', (_, stored, isTaken) => {
  const text =
    typeof stored === 'string'
      ? stored
      : JSON.stringify(stored, (key, value) => (key === 'ts' ? Date.now() + value : value));
  writeKey(ADMIN_CACHE_KEY, text);
  expect(adminCacheRestore()).toBe(isTaken);
  expect(ui.adminCache !== null).toBe(isTaken);
});

test.each<[string, Answer[], timeouts: number[], note: string]>([
  ['slow twice', ['nothing', 'nothing'], [15_000, 25_000], '网络连接失败，未成年人专区数据未刷新'],
  ['a gateway without its server', [502, 502], [15_000, 25_000], '专区刷新失败（HTTP 502）'],
  ['slow once', ['nothing', { users: [{ uid: 'u1' }] }], [15_000, 25_000], ''],
  ['a refused password', [403], [15_000], '管理员登录已失效，请重新进入后台'],
  ['words of the server', [{ error: '专区维护中' }], [15_000], '专区维护中'],
])('the zone of minors: %s', async (_, all, expected, note) => {
  answers(...all);
  const loading = adminMinorRefresh();
  await vi.runAllTimersAsync();
  await loading;
  expect(timeouts()).toEqual(expected);
  expect(ui.minorZone).toMatchObject({ error: note, loaded: note === '', loading: false });
});

test('a zone that never came does not fail again after each decision elsewhere', async () => {
  answers(OVERVIEW, 500, 500);
  adminRefreshAnew();
  await vi.runAllTimersAsync();
  expect(ui.adminCache?.open).toBe(1);
  expect(said).toEqual([]);
});

test('of two loads of the zone the later one counts', async () => {
  let arrive = (_: object) => {};
  req.mockImplementationOnce(() => new Promise((done) => (arrive = done)));
  req.mockResolvedValueOnce({ users: [{ uid: 'new' }] });
  const first = adminMinorRefresh();
  await adminMinorRefresh();
  arrive({ users: [{ uid: 'old' }] });
  await first;
  expect(ui.minorZone.users.map(({ uid }) => uid)).toEqual(['new']);
});
