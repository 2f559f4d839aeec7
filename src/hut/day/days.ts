import { hash } from '../../core/base/hash';
import { DAY, type Moment, monthDay, pad, ts } from '../../core/base/time';
import type { HutState } from '../state/record';

/**
 * The hut lives by the phone's local days. What it draws by lot comes out the same at every look and
 * on every phone: the lot depends on a text with the day and the hut's own seed, never on chance.
 */

/** Local midnight at the start of the day. */
export function dayStart(at: number = Date.now()): number {
  return new Date(at).setHours(0, 0, 0, 0);
}

/** Which day `at` is, counted from the day of `first` as 1. */
export function dayNumber(first: number, at: number = Date.now()): number {
  return Math.max(1, Math.round((dayStart(at) - dayStart(first)) / DAY) + 1);
}

/** Minutes since midnight. */
export function minuteNow(at: number = Date.now()): number {
  const date = new Date(at);
  return date.getHours() * 60 + date.getMinutes();
}

/** What goes into every lot of the hut beside the day. */
export function hutSeed({ seed }: Pick<HutState, 'seed'>): number {
  return seed || 1;
}

/** A sequence of numbers in [0, 1) that depends on the seed only. It must never change either. */
export function rand(seed: number): () => number {
  let state = seed | 0;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296;
  };
}

/** The entry that the lot falls on; undefined for an empty list. */
export function drawn<T>(lot: string, entries: readonly T[]): T | undefined {
  return entries[Math.floor(rand(hash(lot))() * entries.length)];
}

const WEEKDAYS = ['日', '一', '二', '三', '四', '五', '六'];

export function weekday(at: number): string {
  return `星期${WEEKDAYS[new Date(at).getDay()]}`;
}

/** 1月5日 · 星期一 */
export function dayLabel(at: number): string {
  return `${monthDay(at)} · ${weekday(at)}`;
}

/** 2026年1月5日 星期一 */
export function fullLabel(at: number): string {
  return `${new Date(at).getFullYear()}年${monthDay(at)} ${weekday(at)}`;
}

/** 07:05 */
export function clockLabel(at: Moment = Date.now()): string {
  return minuteLabel(minuteNow(ts(at)));
}

export function minuteLabel(minute: number): string {
  return `${pad(Math.floor(minute / 60))}:${pad(minute % 60)}`;
}
