import { API } from '../../core/api';
import { G } from '../../core/app';
import { sameAccount } from '../../core/connection';
import { type Fields, flag } from '../../core/read';
import { Store } from '../../core/store';
import { paintLayers } from '../../shell/layers';
import { belongings } from '../../shell/leave-account';
import { render, renderQuietly } from '../../shell/render';
import { toast } from '../../shell/toast';
import { digest, isNews, type Protection, protection, readState } from './record';
import { ask } from './server';

/**
 * Every question to the server and every change here takes a number. An answer is out of date when
 * something has changed since its question.
 */
let latest = 0;
let changedAt = 0;

/** How often the record has changed. */
let version = 0;

/** The PIN with which it was switched on, until the server has answered. It is never stored. */
let unsentPin = '';
/** The request that switches it on is under way: the server may not know of it yet. */
let isEnabling = false;

/** The account whose state was asked for last. */
let askedFor = '';

belongings.push(() => {
  askedFor = '';
  unsentPin = '';
  isEnabling = false;
});

export function recordVersion(): number {
  return version;
}

/** The member, or somebody who may, has decided. */
export function decide(fields: Partial<Protection>): void {
  changedAt = ++latest;
  unsentPin = '';
  write({ unconfirmed: false, ...fields });
  render();
}

function write(fields: Partial<Protection>): boolean {
  const record = protection.get();
  const before = JSON.stringify(record);
  Object.assign(record, fields);
  if (JSON.stringify(record) === before) return false;
  version++;
  protection.save();
  G.Minor?.apply?.();
  // The member may be in the middle of what it closes.
  paintLayers();
  return true;
}

/** Whoever has just signed in is protected from their first moment, not from the next turn. */
export function syncNewcomer(): void {
  const { uid = '' } = Store.get().me;
  if (uid && uid !== askedFor) void sync();
}

/** Asks the server, whose word holds. Without one, what this phone knows stays. */
export async function sync(): Promise<void> {
  const isMine = sameAccount();
  const { uid = '' } = Store.get().me;
  askedFor = uid;
  G.Minor?.apply?.();
  // As long as the phone does not know whose token it holds, an answer would be kept for the wrong one.
  if (!API.isRemote() || !API.token || !uid) return;
  if (unsentPin && !isEnabling) await sendPin();
  if (!isMine()) return;
  const asked = ++latest;
  const reply = await ask('state').catch(() => null);
  const isState = reply !== null && ('on' in reply || 'forced' in reply);
  if (!isState || !isMine() || asked < changedAt || isEnabling) return;
  changedAt = asked;
  unsentPin = '';

  const state = readState(reply);
  const on = flag(reply.on) || state.forced;
  if (protection.get().unconfirmed && !on) toast('未成年人模式没有保存到服务器，请重新开启');
  // Pages that nobody repaints otherwise close or open what it restricts.
  const told = { ...state, on, hasPwd: flag(reply.hasPwd), server: true, unconfirmed: false };
  if (write(told)) renderQuietly();
}

/** It holds at once, also without a network. The server's state shows whether it was recorded. */
export async function enable(pin: string): Promise<void> {
  const unconfirmed = API.isRemote();
  decide({ on: true, pwd: digest(pin), hasPwd: true, since: Date.now(), unconfirmed });
  if (unconfirmed) unsentPin = pin;
  await sync();
}

/** Without an answer it is sent again before the next question, or that would switch the mode off. */
async function sendPin(): Promise<void> {
  const isMine = sameAccount();
  isEnabling = true;
  const trouble = await ask('enable', { pwd: unsentPin }).then(
    () => null,
    (error: Error) => error,
  );
  if (!isMine()) return;
  isEnabling = false;
  changedAt = ++latest;
  if (!trouble || trouble.message) unsentPin = '';
}

/**
 * Whether the server has agreed and the account is still the same. A lost answer may have been a yes, so
 * the state is asked for.
 */
export async function hasAgreed(path: string, body: Fields): Promise<boolean> {
  const isMine = sameAccount();
  try {
    await ask(path, body);
  } catch (error) {
    void sync();
    if (isMine()) throw error;
  }
  return isMine();
}

/** The app may stand open in two windows of this phone. */
export function followOtherPages(): void {
  window.addEventListener('storage', (event) => {
    if (!isNews(event)) return;
    changedAt = ++latest;
    version++;
    protection.forget();
    paintLayers();
    renderQuietly();
  });
}
