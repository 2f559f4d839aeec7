import { afterEach, expect, test, vi } from 'vitest';
import { connection, markNetFail } from './connection';
import { init } from './server-address';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

test('the page address, the release and the storage choose the server, in this order', () => {
  const release = 'https://qnl.example';
  const own = 'http://127.0.0.1:7000';
  const asked = `api=${encodeURIComponent(`${own}//`)}`;
  const rows: [host: string, search: string, release: string, stored: string, base: string][] = [
    ['app.example', '', release, 'https://old.example', release],
    ['app.example', '', '', 'https://old.example/', 'https://old.example'],
    ['app.example', '', '', '', ''],
    ['app.example', '?local=1', release, '', ''],
    ['app.example', '?local=10', release, '', release],
    ['app.example', `?${asked}`, release, '', release],
    ['127.0.0.1', `?v=2&${asked}`, release, '', own],
    ['192.168.1.5', `?${asked}`, '', '', own],
    ['localhost', `?${asked}&local=1`, release, '', ''],
    ['localhost', '?api=%E0%A4%A', release, '', release],
  ];
  for (const [hostname, search, DEFAULT_BASE, stored, base] of rows) {
    const keys: Record<string, string> = { 'qnl.srv': stored, 'qnl.tk': 'tok' };
    vi.stubGlobal('location', { hostname, search });
    vi.stubGlobal('localStorage', { getItem: (key: string) => keys[key] ?? null });
    Object.assign(connection, { mode: 'mock', base: '', token: '', DEFAULT_BASE });
    init();
    expect([search, connection.base, connection.mode]).toEqual([
      search,
      base,
      base ? 'remote' : 'mock',
    ]);
    expect(connection.token).toBe(search.includes('local=1') && !base ? '' : 'tok');
  }
});

test('a start goes on by the line that its first requests have found alive, without their failures', () => {
  vi.stubGlobal('location', { hostname: 'app.example', search: '' });
  const found = {
    mode: 'remote',
    base: 'https://other.example',
    DEFAULT_BASE: 'https://dead.example',
  };
  Object.assign(connection, found);
  markNetFail();
  markNetFail();
  init();
  expect(connection.base).toBe(found.base);
  expect(connection.NET).toMatchObject({ failAt: 0, failStreak: 0 });
});

test('the other line is there also when the release names both with a slash at the end', async () => {
  vi.stubGlobal('location', { hostname: 'app.example', search: '' });
  vi.stubEnv('VITE_SERVER', 'https://one.example/');
  vi.stubEnv('VITE_ALT_SERVER', 'https://other.example/');
  vi.resetModules();
  const server = await import('./server-address');
  server.init();
  expect(server.altBase()).toBe('https://other.example');
});
