import { number } from '../../core/base/read';

/** The season's own levels, by the points from which they are reached. */
export const LEVELS = [
  { at: 0, name: '初响' },
  { at: 100, name: '微光' },
  { at: 300, name: '和声' },
  { at: 700, name: '共振' },
  { at: 1500, name: '潮鸣' },
  { at: 3000, name: '万籁' },
] as const;

export interface SeasonLevel {
  name: string;
  index: number;
  at: number;
  nextAt: number;
  nextName: string;
  /** Whole percent of the way to the next level. */
  progress: number;
  /** Points that are still missing to it. */
  remain: number;
}

export function levelOf(score: unknown): SeasonLevel {
  const points = Math.max(0, number(score));
  const index = Math.max(
    0,
    LEVELS.findLastIndex(({ at }) => points >= at),
  );
  const { name, at } = LEVELS[index] ?? LEVELS[0];
  const next = LEVELS[index + 1];
  if (!next) return { name, index, at, nextAt: at, nextName: '已至万籁', progress: 100, remain: 0 };
  return {
    name,
    index,
    at,
    nextAt: next.at,
    nextName: next.name,
    progress: Math.min(100, Math.round(((points - at) / (next.at - at)) * 100)),
    remain: Math.max(0, next.at - points),
  };
}

export const DAILY_CAP = 2400;

export interface DailyState {
  today: number;
  cap: number;
  /** Whole percent of the cap. */
  pct: number;
  atCap: boolean;
  /** Four fifths of the cap are reached. */
  near: boolean;
}

export function dailyState(gain: unknown, limit: unknown): DailyState {
  const today = Math.max(0, number(gain));
  const given = number(limit);
  const cap = given > 0 ? given : DAILY_CAP;
  const atCap = today >= cap;
  return {
    today,
    cap,
    pct: Math.min(100, Math.round((today / cap) * 100)),
    atCap,
    near: !atCap && today / cap >= 0.8,
  };
}
