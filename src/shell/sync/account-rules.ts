import type { AccountReply } from '../../core/readers/read-account';
import type { Me } from '../../core/records';
import { hasMissedADay, streakFromCheckinDays } from './checkin-streak';

/** What a field may ask besides itself. */
export interface Known {
  reply: AccountReply;
  /** As it was stored before. */
  me: Me;
  now: number;
}

/** What a reply makes of a field. Undefined: nothing, the stored value stays. */
export type Rule<T> = (sent: T | undefined, stored: T | undefined, known: Known) => T | undefined;

/** The stored value stays while the server does not name the field. */
export const kept = <T>(sent: T | undefined): T | undefined => sent;

/** What is not sent counts as this. */
export const or =
  <T>(value: T) =>
  (sent: T | undefined): T =>
    sent === undefined ? value : sent;

/** It stays while the server does not name it, but there must be one. */
export const keptOr =
  <T>(value: T) =>
  (sent: T | undefined, stored: T | undefined): T =>
    sent ?? stored ?? value;

/** The same, where an empty value says nothing. */
export const filledOr =
  <T>(value: T) =>
  (sent: T | undefined, stored?: T): T =>
    sent || stored || value;

/** The server has counted some too low; its own list of days knows better. */
export function streakOf({ reply, me }: Known): number {
  const run = hasMissedADay(reply) ? 0 : streakFromCheckinDays(reply);
  return Math.max(reply.streak ?? me.streak ?? 0, run);
}

export function bestStreakOf(known: Known): number {
  const { reply, me } = known;
  const best = reply.streakBest ?? me.streakBest ?? 0;
  return Math.max(best, streakOf(known), streakFromCheckinDays(reply));
}

/** Replies may say it without naming the day. */
export function lastCheckinOf({ reply, me }: Known): string {
  const today = reply.checkinToday ? reply.serverDay : '';
  return today || reply.lastCheckin || me.lastCheckin || '';
}

/** A score of 0 is a score. */
export function scoreOf({ reply, me }: Known): number {
  return Math.min(100, Math.max(0, reply.securityScore ?? me.securityScore ?? 0));
}
