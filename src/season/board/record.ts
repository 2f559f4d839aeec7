import { type Fields, isRecord, listOf, number, record, text } from '../../core/base/read';
import { nameOf, time } from '../../core/readers/read-fields';
import { DAILY_CAP } from './levels';

export interface BoardEntry {
  uid: string;
  name: string;
  avatar: number;
  photo: string;
  score: number;
  /** Whether it is the account's own entry. */
  me: boolean;
  posts: number;
  /** Chooses the ring around the face. */
  level: number;
}

export interface EarnRule {
  id: string;
  title: string;
  desc: string;
  /** The most points a day; null without a limit. */
  daily: number | null;
}

/** The season as one member sees it. */
export interface SeasonBoard {
  /** Null while nobody has said it. */
  myScore: number | null;
  /** 0 while it is not known; the same holds for `total`. */
  rank: number;
  total: number;
  /** Best first, in the server's order. */
  top: readonly BoardEntry[];
  all: readonly BoardEntry[];
  /** What the points come from, by source. */
  breakdown: Readonly<Record<string, number>>;
  season: { name: string; startAt: number } | null;
  todayGain: number | null;
  dailyCap: number;
  /** Null when the usual rules hold. */
  earnRules: readonly EarnRule[] | null;
  /** Each point's source as the server sent it (see `ledger.ts`); null without. */
  entries: readonly unknown[] | null;
}

/** Newest first. Nobody scrolls to what a member did thousands of gains ago. */
const SHOWN_GAINS = 200;

/**
 * Makes a board of the server's reply. Figures that are missing in it keep what was known before: they
 * are never replaced by empty ones.
 */
export function normalizeBoard(reply: Fields, before: SeasonBoard | null): SeasonBoard {
  const top = Array.isArray(reply.top) ? listOf(reply.top, readEntry) : (before?.top ?? []);
  const season = record(reply.season);
  const rules = listOf(reply.earnRules, readRule);
  const cap = number(reply.dailyCap);
  const entries = [reply.entries, reply.log, reply.flow].find(Array.isArray);
  return {
    myScore: points(reply.myScore) ?? before?.myScore ?? null,
    rank: number(reply.rank),
    total: number(reply.total),
    top,
    all: Array.isArray(reply.all) ? listOf(reply.all, readEntry) : top,
    breakdown: counts(record(reply.breakdown)),
    season:
      text(season.name) || number(season.startAt)
        ? { name: text(season.name), startAt: time(season.startAt) }
        : null,
    todayGain: points(reply.todayGain),
    dailyCap: cap > 0 ? cap : DAILY_CAP,
    earnRules: rules.length ? rules : null,
    entries: entries?.slice(0, SHOWN_GAINS) ?? null,
  };
}

/** A number of at least 0, else nothing. */
export function points(value: unknown): number | null {
  const read = number(value, -1);
  return read >= 0 ? read : null;
}

function readEntry(value: unknown): BoardEntry | null {
  if (!isRecord(value)) return null;
  return {
    uid: text(value.uid),
    name: nameOf(value.name),
    avatar: number(value.avatar),
    photo: text(value.photo),
    score: number(value.score),
    me: value.me === true,
    posts: number(value.posts),
    level: number(value.level),
  };
}

function readRule(value: unknown): EarnRule | null {
  if (!isRecord(value)) return null;
  const daily = number(value.daily);
  return {
    id: text(value.id),
    title: text(value.title),
    desc: text(value.desc),
    daily: daily > 0 ? daily : null,
  };
}

function counts(fields: Fields): Record<string, number> {
  return Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, number(value)]));
}
