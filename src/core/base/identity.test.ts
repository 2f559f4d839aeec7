import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { G } from './app';
import { deviceId, deviceName, sameUid, type UidBearer } from './identity';
import { BUILD } from './settings';

const stored = new Map<string, string>();

beforeEach(() => {
  stored.clear();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
  Object.assign(G, { Store: undefined });
});

async function startWith(page: Record<string, unknown>): Promise<typeof import('./identity')> {
  vi.resetModules();
  for (const [name, value] of Object.entries(page)) vi.stubGlobal(name, value);
  return import('./identity');
}

test('the version is that of the shell when it names one', async () => {
  const rows = [
    ['V1.3.0', '1.3.0'],
    ['1.2.4-sv', '1.2.4-sv'],
    ['1.3', BUILD],
    [' v1.3.0', BUILD],
    [7, BUILD],
  ];
  for (const [name, version] of rows) {
    const { VERSION } = await startWith({ QNLNative: { versionName: () => name } });
    expect(VERSION).toBe(version);
  }
});

test('test builds are known by version, page or address', async () => {
  const at = (port: string, search: string) => ({ location: { port, search } });
  const rows: [Record<string, unknown>, boolean][] = [
    [{}, false],
    [{ QNL_TEST_BUILD: true }, true],
    [{ QNLNative: { versionName: () => '1.3.0-TEST' } }, true],
    [at('8899', '?a=1&test=1'), true],
    [at('8899', '?test=10'), false],
    [at('80', '?test=1'), false],
  ];
  for (const [page, expected] of rows) {
    expect((await startWith(page)).IS_TEST).toBe(expected);
    vi.unstubAllGlobals();
  }
});

test('a device keeps its id', () => {
  const made = deviceId();
  expect(made).toMatch(/^w[a-z0-9]{7,}$/);
  expect(deviceId()).toBe(made);
  for (const bad of ['1234567', 'has.full.stop', null]) {
    vi.stubGlobal('QNLNative', { deviceId: () => bad });
    expect(deviceId()).toBe(made);
  }
  vi.stubGlobal('QNLNative', { deviceId: () => ' shell_id-1 ' });
  expect(deviceId()).toBe('shell_id-1');
  expect([...stored.values()]).toEqual([made]);
});

test('a phone that stores nothing has one id a run', () => {
  vi.stubGlobal('localStorage', {
    getItem: () => null,
    setItem: () => {
      throw new Error('QuotaExceededError');
    },
  });
  expect(deviceId()).toBe(deviceId());
});

test('a device name is kept whole and handed out short', () => {
  expect(deviceName()).toBe('未知设备');
  const long = '机'.repeat(100);
  vi.stubGlobal('QNLNative', { deviceName: () => long });
  expect(deviceName()).toBe('机'.repeat(60));
  vi.stubGlobal('QNLNative', { deviceName: () => ' ' });
  expect(deviceName()).toBe('机'.repeat(60));
  expect([...stored.values()]).toEqual([long]);
});

test('uids name the same member with and without their letter', () => {
  const signedIn = (uid?: string) => Object.assign(G, { Store: { data: { me: { uid } } } });
  const rows: [UidBearer, UidBearer, boolean][] = [
    ['u123', 123, true],
    ['U123', { uid: '123' }, true],
    [{ targetUid: 'u9' }, '9', true],
    ['uu1', 'u1', false],
    ['', null, false],
    ['u', 'U', false],
    ['me', 'u42', true],
    ['anon', 'anon', true],
    ['anon', 'me', false],
  ];
  signedIn('u42');
  for (const [a, b, same] of rows) expect([a, b, sameUid(a, b)]).toEqual([a, b, same]);
  signedIn();
  expect(sameUid('me', 'u42')).toBe(false);
});
