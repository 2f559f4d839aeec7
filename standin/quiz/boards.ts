import { DAY, dayKey, MIN } from '../days';
import type { Member } from '../records';
import type { World } from '../world';

export interface Score {
  score: number;
  ms: number;
}

/** Members first who know more; among equals the faster. */
export function better(one: Score, other: Score): number {
  return other.score - one.score || one.ms - other.ms;
}

/** So many days have been played before anybody looks. */
const DAYS = 12;

/**
 * Neighbours without a phone play as well, each at a time of their own, so that boards move. `own` gives
 * the best run of a member whom somebody plays.
 */
export function boardsAt(
  world: World,
  me: Member,
  own: (member: Member, day: string) => Score | null,
) {
  const now = world.now();
  const played = new Set([...world.sessions.values()].map(({ uid }) => uid));
  const members = [...world.members.values()].filter((one) => !one.official && !one.banned);
  const on = (member: Member, ts: number): Score | null =>
    played.has(member.uid) ? own(member, dayKey(ts)) : neighbourScore(member, ts, now);

  const today = members.flatMap((member) => {
    const best = on(member, now);
    return best ? [{ member, ...best, days: 1 }] : [];
  });
  const ever = members.flatMap((member) => {
    const days = Array.from({ length: DAYS }, (_, i) => on(member, now - i * DAY));
    const all = days.filter((one) => one !== null);
    const sum = (field: keyof Score) => all.reduce((total, one) => total + one[field], 0);
    return all.length ? [{ member, score: sum('score'), ms: sum('ms'), days: all.length }] : [];
  });
  return { daily: boardOf(today, me), all: boardOf(ever, me) };
}

function boardOf(entries: ({ member: Member; days: number } & Score)[], me: Member) {
  const rows = entries.sort(better).map(({ member, ...score }, i) => ({
    rank: i + 1,
    name: member.name,
    photo: member.photo,
    me: member === me,
    ...score,
  }));
  return { top: rows.slice(0, 5), mine: rows.find((row) => row.me) ?? null };
}

/** The same for each look at the same day; most of them play in the evening. */
function neighbourScore(member: Member, ts: number, now: number): Score | null {
  const seed = [...(member.uid + dayKey(ts))].reduce(
    (sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 100_003,
    7,
  );
  if (seed % 4 === 0) return null;
  const midnight = Math.floor((ts + DAY / 3) / DAY) * DAY - DAY / 3;
  if (midnight + (seed % 1440) * MIN > now) return null;
  const score = 2 + (seed % 29);
  return { score, ms: score * (4200 + (seed % 3100)) };
}
