import { G } from './app';
import { ask } from './native';
import { BUILD } from './settings';
import { readKey, writeKey } from './storage';
import { cut } from './text';

const DEVICE_KEY = 'qnl.device.id';
const DEVICE_NAME_KEY = 'qnl.device.name';
const DEVICE_ID = /^[\w-]{8,80}$/;

/** The installed version. The shell's name wins, so that a fresh install is not told to update. */
export const VERSION: string = installedVersion();

/** Test builds show what is being tried out. */
export const IS_TEST: boolean =
  /test/i.test(VERSION) ||
  Boolean((globalThis as { QNL_TEST_BUILD?: unknown }).QNL_TEST_BUILD) ||
  (globalThis.location?.port === '8899' && /[?&]test=1(&|$)/.test(globalThis.location.search));

function installedVersion(): string {
  const name = (ask('versionName') ?? '').replace(/^v/i, '').trim();
  return /^\d+\.\d+\.\d+/.test(name) ? name : BUILD;
}

/** Names this device to the server. The shell's id outlives a reinstall, so it comes first. */
export function deviceId(): string {
  const known = [ask('deviceId'), readKey(DEVICE_KEY)].map((id) => id?.trim() ?? '');
  const id = known.find((one) => DEVICE_ID.test(one));
  if (id) return id;
  const made = newDeviceId();
  writeKey(DEVICE_KEY, made);
  return made;
}

function newDeviceId(): string {
  const digits = () => Math.random().toString(36).slice(2);
  const source = `${Date.now()}${digits()}${globalThis.navigator?.userAgent ?? ''}`;
  let sum = 0;
  for (let i = 0; i < source.length; i++) sum = (Math.imul(sum, 31) + source.charCodeAt(i)) >>> 0;
  return `w${sum.toString(36)}${digits().slice(0, 8)}`;
}

export function deviceName(): string {
  const name = ask('deviceName')?.trim();
  if (name) writeKey(DEVICE_NAME_KEY, name);
  return cut(name || readKey(DEVICE_NAME_KEY) || '未知设备', 60);
}

type Id = string | number | null | undefined;

/** A uid, or a record that carries one. */
export type UidBearer =
  Id | { readonly uid?: Id; readonly id?: Id; readonly userId?: Id; readonly targetUid?: Id };

/** The uid without the "u" that only some records put before it; "me" gives the account's own. */
export function bareUid(bearer: UidBearer): string {
  const uid =
    typeof bearer === 'object' && bearer !== null
      ? bearer.uid || bearer.id || bearer.userId || bearer.targetUid
      : bearer;
  const bare = withoutU(uid);
  return bare === 'me' ? withoutU(G.Store?.data?.me.uid) || bare : bare;
}

/** Whether both name the same member. Nobody is the same as nobody. */
export function sameUid(a: UidBearer, b: UidBearer): boolean {
  const uid = bareUid(a);
  return uid !== '' && uid === bareUid(b);
}

function withoutU(uid: Id): string {
  return String(uid ?? '').replace(/^u/i, '');
}
