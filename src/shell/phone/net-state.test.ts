import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { netTrouble } from './net-state';

const NOW = 1_000_000;
const ago = (ms: number): number => NOW - ms;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  API.NATIVE_NET = null;
});

const LOCKED_WIFI = '{"wifi":true,"validated":false}';

test.each([
  ['a new start', {}, true, '', null],
  ['one failed request', { failAt: ago(10), failStreak: 1 }, true, '', null],
  ['two in a row', { okAt: ago(99), failAt: ago(10), failStreak: 2 }, true, '', 'unstable'],
  ['two, but long ago', { failAt: ago(45_000), failStreak: 2 }, true, '', null],
  ['two, then a success', { okAt: ago(5), failAt: 0, failStreak: 0 }, true, '', null],
  ['the system says offline', {}, false, '', 'offline'],
  ['… yet requests pass', { okAt: ago(60_000) }, false, '', null],
  ['… and passed once', { okAt: ago(90_000) }, false, '', 'offline'],
  ['a Wi-Fi without a way out', { failAt: ago(10), failStreak: 2 }, false, LOCKED_WIFI, 'wifi'],
  ['such a Wi-Fi while online', {}, true, LOCKED_WIFI, null],
  ['a shell that talks nonsense', {}, false, '{"wifi":', 'offline'],
])('the connection: %s', (_, net, onLine, networkInfo, trouble) => {
  API.NET = { okAt: 0, failAt: 0, failStreak: 0, ...net };
  vi.stubGlobal('navigator', { onLine });
  vi.stubGlobal('QNLNative', { networkInfo: () => networkInfo });
  expect(netTrouble()).toBe(trouble);
});
