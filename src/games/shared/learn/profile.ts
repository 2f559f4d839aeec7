import { isRecord, listOf, number, record, text } from '../../../core/base/read';
import { readStored, writeStored } from '../../../core/base/storage';
import type { StoredKey } from '../../../core/base/stored-keys';
import { Store } from '../../../core/document/store';
import type { Result } from '../daily-coins';

export type LearningGame = 'chess' | 'gomoku';

export type Counts = Record<string, number>;

/** How often an opening pair was played, and the sum of the member's results with it. */
interface PairCount {
  n: number;
  s: number;
}

/** The last games in short, oldest first. */
export interface Brief {
  r: string;
  t: number;
  n: number;
  /** The member's last six and first three moves. */
  seq: string[];
  open: string[];
}

/** Which moves, pieces and habits were counted. Chess and gomoku each fill those that they know. */
const COUNTED = [
  'first',
  'targets',
  'pieces',
  'captures',
  'motifs',
  'winTargets',
  'winPieces',
  'winMotifs',
  'dirs',
] as const;
export type Counted = (typeof COUNTED)[number];

/** What the device knows of a member's habits in one game. It never leaves the device. */
export interface Profile extends Record<Counted, Counts> {
  v: number;
  games: number;
  wins: number;
  losses: number;
  draws: number;
  updated: number;
  pair: Record<string, PairCount>;
  lines: Brief[];
}

const MAX_MAP = 48;
const MAX_LINES = 8;

/** The profile follows the account's code, which survives a change of its uid. */
function profileKey(game: LearningGame): StoredKey {
  const me = Store.get().me;
  return `qnl.gamelearn.v1.${me.code || me.name || 'local'}.${game}`;
}

export function loadProfile(game: LearningGame): Profile {
  const stored = record(readStored(profileKey(game)));
  const counted = Object.fromEntries(COUNTED.map((name) => [name, readCounts(stored[name])]));
  return {
    ...(counted as Record<Counted, Counts>),
    v: number(stored.v, 1),
    games: number(stored.games),
    wins: number(stored.wins),
    losses: number(stored.losses),
    draws: number(stored.draws),
    updated: number(stored.updated),
    pair: readPairs(stored.pair),
    lines: listOf(stored.lines, (line) => (isRecord(line) ? (line as unknown as Brief) : null)),
  };
}

export function saveProfile(game: LearningGame, profile: Profile): void {
  for (const name of COUNTED) trim(profile[name], (count) => count);
  trim(profile.pair, (pair) => pair.n);
  profile.lines = profile.lines.slice(-MAX_LINES);
  profile.updated = Date.now();
  writeStored(profileKey(game), profile);
}

export function countGame(profile: Profile, result: string): void {
  profile.games += 1;
  if (result === 'win') profile.wins += 1;
  else if (result === 'lose') profile.losses += 1;
  else profile.draws += 1;
}

export function bump(counts: Counts, key: string, by = 1): void {
  counts[key] = (counts[key] ?? 0) + by;
}

/** Notes the first pairs of the member's move and her reply, and how the game went with them. */
export function countPairs(profile: Profile, pairs: readonly string[], result: string): void {
  const score = SCORES[result as Result] ?? 0;
  for (const key of pairs.slice(0, 4)) {
    const { n, s } = profile.pair[key] ?? { n: 0, s: 0 };
    profile.pair[key] = { n: n + 1, s: s + score };
  }
}

const SCORES: Record<Result, number> = { win: 1, lose: -1, draw: 0 };

/** The rarest go; among equals those that were added first. */
function trim<T>(map: Record<string, T>, count: (entry: T) => number): void {
  const surplus = Object.keys(map).length - MAX_MAP;
  if (surplus <= 0) return;
  const rarest = Object.entries(map).sort(([, a], [, b]) => count(a) - count(b));
  for (const [key] of rarest.slice(0, surplus)) delete map[key];
}

export function readCounts(value: unknown): Counts {
  return Object.fromEntries(Object.entries(record(value)).map(([key, n]) => [key, number(n)]));
}

function readPairs(value: unknown): Record<string, PairCount> {
  const pairs = Object.entries(record(value)).map(([key, pair]) => {
    const { n, s } = record(pair);
    return [key, { n: number(n), s: number(s) }];
  });
  return Object.fromEntries(pairs);
}

/** The game record's time and length, as far as it has them. */
export function briefOf(
  game: { r: string; t: number; n: number },
  moves: readonly string[],
): Brief {
  return {
    r: text(game.r),
    t: number(game.t),
    n: number(game.n),
    seq: moves.slice(-6),
    open: moves.slice(0, 3),
  };
}
