import { API } from '../../core/api';
import { G } from '../../core/base/app';
import { type Fields, flag } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { sameAccount } from '../../core/server/connection';
import { ApiError } from '../../core/server/request';
import { paintLayers } from '../../shell/frame/layers';
import { toast } from '../../shell/frame/toast';
import { render, renderQuietly } from '../../shell/page/render';
import { belongings } from '../../shell/state/belongings';
import { digest, isNews, type Protection, protection, readState } from './record';
import { ask } from './server';

/**
 * The server's word holds, but an answer tells how things stood when it was asked for. So every question and
 * every change here takes the next number, and an answer counts only while nothing newer is `known`:
 *
 *   1  the phone asks for the state
 *   2  a guardian switches the mode off, and the server has agreed
 *      the answer to 1 comes in late and says "on": it is older than 2 and dropped
 *   3  the phone asks again, and the answer counts
 *
 * Switched on, the mode holds at once, also without a network. A server that has not heard of it would answer
 * "off", so the new PIN goes ahead of the next question, and while it is under way no answer counts.
 */
const numbers = { last: 0, known: 0 };

/** The PIN with which the mode was switched on here, on its way to the server. It is never stored. */
type NewPin =
  { phase: 'none' } | { phase: 'waiting'; pin: string } | { phase: 'under way'; pin: string };

const NO_PIN: NewPin = { phase: 'none' };
let newPin: NewPin = NO_PIN;

/** What was asked before this moment can no longer tell how things stand. */
function outdateAnswers(): void {
  numbers.known = ++numbers.last;
}

function isOutdated(question: number): boolean {
  return question < numbers.known || newPin.phase === 'under way';
}

/** The account whose state was asked for last. */
let askedFor = '';

belongings.push(() => {
  askedFor = '';
  newPin = NO_PIN;
});

/** How often the record has changed. */
let version = 0;

export function recordVersion(): number {
  return version;
}

/** The member, or somebody who may, has decided. */
export function decide(fields: Partial<Protection>): void {
  outdateAnswers();
  newPin = NO_PIN;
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
  if (newPin.phase === 'waiting') await sendPin(newPin.pin);
  if (!isMine()) return;
  const question = ++numbers.last;
  const reply = await ask('state').catch(() => null);
  const isState = reply !== null && ('on' in reply || 'forced' in reply);
  if (!isState || !isMine() || isOutdated(question)) return;
  numbers.known = question;
  newPin = NO_PIN;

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
  if (unconfirmed) newPin = { phase: 'waiting', pin };
  await sync();
}

/** Without an answer it waits again, or the next question would switch the mode off. */
async function sendPin(pin: string): Promise<void> {
  const isMine = sameAccount();
  const sent: NewPin = { phase: 'under way', pin };
  newPin = sent;
  const isAnswered = await ask('enable', { pwd: pin }).then(
    () => true,
    (refusal: Error) => refusal.message !== '',
  );
  if (!isMine()) return;
  outdateAnswers();
  // The member may have decided otherwise meanwhile.
  if (newPin === sent) newPin = isAnswered ? NO_PIN : { phase: 'waiting', pin };
}

/**
 * Whether the server has agreed and the account is still the same. A lost answer may have been a yes: where the
 * state shows that, `isDone` asks it.
 */
export async function hasAgreed(
  path: string,
  body: Fields,
  isDone = (_state: Protection): boolean => false,
): Promise<boolean> {
  const isMine = sameAccount();
  try {
    await ask(path, body);
  } catch (error) {
    const state = sync();
    const isLost = !(error instanceof ApiError);
    if (isLost) await state;
    if (isMine() && !(isLost && isDone(protection.get()))) throw error;
  }
  return isMine();
}

/** The app may stand open in two windows of this phone. */
export function followOtherPages(): void {
  window.addEventListener('storage', (event) => {
    if (!isNews(event)) return;
    outdateAnswers();
    version++;
    protection.forget();
    paintLayers();
    renderQuietly();
  });
}
