import { isRecord, listOf, number, record, text } from '../../core/base/read';
import { serverAnswers } from '../board/board';
import { apiGet } from '../server';

export interface Share {
  type: string;
  count: number;
  /** Percent of all who have taken the test. */
  pct: number;
}

export interface Shares {
  /** Counted by the server, not taken from the sample. */
  isLive: boolean;
  /** The most frequent type first. */
  list: readonly Share[];
}

/** Percent of each type, for as long as no server counts them. */
const DIST = {
  INFP: 18.4,
  ENFP: 14.1,
  INFJ: 12.6,
  INTP: 10.3,
  ISFJ: 9.6,
  ENFJ: 8.4,
  ISFP: 7.9,
  INTJ: 6.7,
  ESFJ: 4.9,
  ISTP: 3.6,
  ENTP: 1.4,
  ESTJ: 0.9,
  ISTJ: 0.5,
  ESFP: 0.4,
  ESTP: 0.2,
  ENTJ: 0.1,
} as const;

/** How frequent the types are. A sample stands in when no answer comes. */
export function loadStats(myType: string): Promise<Shares> {
  return fetchStats(myType).catch(sample);
}

/** Rejects without a server, or when it counted nobody. */
export async function fetchStats(myType: string): Promise<Shares> {
  const list = sharesOf(await apiGet('/api/mbti/stats'), myType);
  serverAnswers();
  return { isLive: true, list };
}

/** The member has taken the test, whether or not the server has counted that already. */
export function sharesOf(reply: unknown, myType: string): Share[] {
  const { types } = record(reply);
  if (!Array.isArray(types)) throw new Error('persona: no statistics');
  const counted = listOf(types, (one) =>
    isRecord(one) ? ([text(one.type), Math.max(0, number(one.count))] as const) : null,
  );
  const counts = new Map(counted);
  if (myType && !counts.get(myType)) {
    // The member's own type stands last among those with as many.
    counts.delete(myType);
    counts.set(myType, 1);
  }
  return inPercent(counts);
}

function sample(): Shares {
  const counts = Object.entries(DIST).map(([type, pct]) => [type, Math.round(pct * 10)] as const);
  return { isLive: false, list: inPercent(new Map(counts)) };
}

function inPercent(counts: ReadonlyMap<string, number>): Share[] {
  const total = [...counts.values()].reduce((sum, count) => sum + count, 0);
  if (!total) throw new Error('persona: nobody has taken the test');
  return [...counts]
    .map(([type, count]) => ({ type, count, pct: (count / total) * 100 }))
    .sort((a, b) => b.pct - a.pct);
}
