/*
 * Keeps the last test result and the mark of the paid reward in the phone's storage, and reads the
 * server's reply about a first test. The result is saved with the member's uid; the reward mark
 * carries none.
 */
import { flag, number, record, text } from '../../core/base/read';
import { readKey, writeKey, writeStored } from '../../core/base/storage';
import { Store } from '../../core/document/store';
import { MBTI_RESULT, mbtiResult } from '../../profiles/personality';
import { AXES, NO_ANSWERS, type Result } from './score';

const REWARD = 'qnl.sv.mbtiReward';

export function savedResult(): Result | null {
  const { type, count } = mbtiResult();
  if (!text(type)) return null;
  const given = record(count);
  const counts = { ...NO_ANSWERS };
  // Only the eight known letters are taken over; a missing one stays 0 and a negative one becomes
  // 0.
  for (const letter of AXES.flat()) counts[letter] = Math.max(0, number(given[letter]));
  return { type: text(type), count: counts };
}

export function saveResult({ type, count }: Result): void {
  writeStored(MBTI_RESULT, { type, count, ts: Date.now(), uid: Store.get().me.uid });
}

export function isRewarded(): boolean {
  return readKey(REWARD) === '1';
}

export function setRewarded(): void {
  writeKey(REWARD, '1');
}

/** Whether the server counts this as the account's first test; null when it does not say. */
export function firstOf(reply: unknown): boolean | null {
  // An absent field gives null, so the caller can keep what it knew before.
  const { first } = record(reply);
  return first === undefined ? null : flag(first);
}
