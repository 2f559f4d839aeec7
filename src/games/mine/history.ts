import { isRecord, number, text } from '../../core/base/read';
import { readKey, writeKey } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { localDayKey } from '../../core/base/time';
import { Store } from '../../core/document/store';
import type { Result } from '../shared/daily-coins';
import { gameHistory } from '../shared/history';

/** A finished game. Boards are stored as a digit a cell. */
export interface MineRecord {
  r: Result;
  /** The level, as it is shown. */
  d: string;
  /** Its end in ms, and its length in s. */
  t: number;
  sec: number;
  w: number;
  h: number;
  m: number;
  safe: number;
  /** Open cells and flags of the member and of her. */
  p: number;
  a: number;
  pf: number;
  af: number;
  reward: number;
  reason: string;
  /** What the cells showed at the end, and where the mines lay. */
  ps: string;
  as: string;
  ms: string;
  ams: string;
}

const keyOf = (name: string): StoredKey => `qnl.mine.${name}.${Store.get().me.uid || 'guest'}`;

export const { all: hist, keep: keepGame } = gameHistory({
  key: () => keyOf('hist.v1'),
  // Each holds up to a thousand digits.
  kept: 12,
  read: readRecord,
});

function readRecord(value: unknown): MineRecord | null {
  if (!isRecord(value)) return null;
  const { r, ...given } = value;
  const [count, words] = [(key: string) => number(given[key]), (key: string) => text(given[key])];
  const w = Math.min(16, Math.max(1, count('w')));
  return {
    r: r === 'win' || r === 'draw' ? r : 'lose',
    d: words('d'),
    t: count('t'),
    sec: count('sec'),
    w,
    h: w,
    m: count('m'),
    safe: count('safe'),
    p: count('p'),
    a: count('a'),
    pf: count('pf'),
    af: count('af'),
    reward: count('reward'),
    reason: words('reason'),
    ps: words('ps'),
    as: words('as'),
    ms: words('ms'),
    ams: words('ams'),
  };
}

/** Whether the first hard win of this day has been paid. */
export const hardRewarded = (): boolean => readKey(keyOf('hard')) === localDayKey();

export const markHardReward = (): boolean => writeKey(keyOf('hard'), localDayKey());
