import { G } from '../base/app';
import { VERSION } from '../base/identity';
import { origin } from '../base/settings';
import { readKey } from '../base/storage';
import { connection, isRemote, markNetOk } from './connection';
import { listen, stop } from './event-stream';
import { exchange, succeeded, uriText } from './http';
import { loadToken, syncPush } from './session';

const KEY_BASE = 'qnl.srv';
const OWN_NETWORK = ['127.0.0.1', 'localhost', '192.168.', '10.'];
const PROBE_TIME = 12_000;

/** Connects the app with its server. The start-up calls it once. */
export function init(): void {
  // The first requests may have found its one line dead, and gone on by the other.
  if (!isRemote()) findServer();
  if (!isRemote()) return;
  // What they lost is asked for again. A phone that has only just found its network is no bad line.
  Object.assign(connection.NET, { failAt: 0, failStreak: 0 });
  listen();
  syncPush();
}

/** Decides between the server and the demonstration. */
export function findServer(): void {
  const { search, hostname } = globalThis.location;
  if (/[?&]local=1(&|$)/.test(search)) return;
  loadToken();
  const asked = OWN_NETWORK.some((start) => hostname.startsWith(start)) && askedAddress(search);
  const address = asked || origin(connection.DEFAULT_BASE || readKey(KEY_BASE) || '');
  if (!address) return;
  connection.mode = 'remote';
  connection.base = address;
  if (!asked) connection._officialBase = isOfficial(address);
}

/** The address after `api=`, with which developers try another server. */
function askedAddress(search: string): string {
  const value = /[?&]api=([^&]+)/.exec(search)?.[1] ?? '';
  try {
    return origin(decodeURIComponent(value));
  } catch {
    return '';
  }
}

function isOfficial(address: string): boolean {
  return address === connection.DEFAULT_BASE || address === connection.ALT_BASE;
}

/** The other official line to the same server; empty when there is none. */
export function altBase(): string {
  const { base, DEFAULT_BASE, ALT_BASE, _officialBase } = connection;
  if (!_officialBase || !ALT_BASE) return '';
  if (base === DEFAULT_BASE) return ALT_BASE;
  return base === ALT_BASE ? DEFAULT_BASE : '';
}

export function useBase(address: string): void {
  if (!address || address === connection.base) return;
  connection.base = address;
  if (!isRemote()) return;
  stop();
  listen();
  syncPush();
}

/** Whether the server answers; asked before requests that the member would wait for in vain. */
export async function ensureReachable(): Promise<boolean> {
  if (!isRemote() || !connection._officialBase) return true;
  if (Date.now() - connection._probeAt < PROBE_TIME) return connection._probeOk;
  if (await probe(connection.base)) return reached(true);
  const other = altBase();
  if (!other) return reached(false);
  if (!(await probe(other))) return reached(false);
  useBase(other);
  G.toast?.('已自动切换到备用线路');
  return reached(true);
}

function reached(ok: boolean): boolean {
  connection._probeAt = Date.now();
  connection._probeOk = ok;
  if (ok) markNetOk();
  return ok;
}

/** Without headers of our own, so that no preflight has to succeed first. */
async function probe(base: string): Promise<boolean> {
  const address = `${base}/api/version?v=${uriText(VERSION)}&_=${Date.now()}`;
  try {
    const reply = await exchange(new Request(address, { cache: 'no-store' }), PROBE_TIME);
    return succeeded(reply.status);
  } catch {
    return false;
  }
}
