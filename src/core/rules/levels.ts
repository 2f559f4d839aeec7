import { number } from '../base/read';

export interface Level {
  readonly lv: number;
  /** Experience from which the level is reached. */
  readonly need: number;
  readonly name: string;
  readonly color: string;
  readonly bg: string;
}

export const LEVELS: readonly [Level, ...Level[]] = [
  {
    lv: 1,
    need: 0,
    name: '小檀包',
    color: '#7A8496',
    bg: '#F2F4F8',
  },
  {
    lv: 2,
    need: 120,
    name: '檀芽',
    color: '#1F8A70',
    bg: '#EAF7F1',
  },
  {
    lv: 3,
    need: 420,
    name: '檀音',
    color: '#2F6BFF',
    bg: '#EAF1FF',
  },
  {
    lv: 4,
    need: 1200,
    name: '檀翼',
    color: '#7C5CE5',
    bg: '#F2EDFF',
  },
  {
    lv: 5,
    need: 3000,
    name: '檀辉',
    color: '#C47A12',
    bg: '#FFF4E2',
  },
  {
    lv: 6,
    need: 6500,
    name: '星海檀神',
    color: '#FFD98E',
    bg: 'linear-gradient(120deg,#163A78 0%,#1F4A92 55%,#2E5BA8 100%)',
  },
];

/** What a level asks for besides experience. */
export interface Gate {
  /** Days of check-in in a row. */
  readonly streak?: number;
  readonly posts?: number;
  /** Mutual friends. */
  readonly friends?: number;
  readonly text: string;
}

export const LEVEL_GATES: Readonly<Partial<Record<number, Gate>>> = {
  3: { streak: 3, text: '连续签到 3 天' },
  4: { posts: 5, text: '累计发布 5 篇帖子' },
  5: { friends: 10, text: '拥有 10 位互关好友' },
  6: { posts: 20, streak: 7, text: '累计 20 篇帖子并连续签到 7 天' },
};

/** Experience for what members do, and its caps for a day and a week; the server applies the caps. */
export const XP_RULES = { day: 60, week: 300, post: 8, like: 1, friend: 8, checkin: 5 } as const;

/** What the level depends on. The gates apply only when at least one of their counts is known. */
export interface LevelStats {
  posts?: number | undefined;
  likes?: number | undefined;
  friends?: number | undefined;
  streak?: number | undefined;
  streakBest?: number | undefined;
  uid?: string | undefined;
  official?: boolean | undefined;
  officialCert?: boolean | undefined;
  v?: boolean | undefined;
  vType?: string | undefined;
  vSub?: string | undefined;
  /** The level that the server reported, and the one that an operator set. */
  lv?: number | undefined;
  levelOverride?: number | undefined;
  securityScore?: number | undefined;
}

export interface LevelInfo extends Omit<Level, 'need'> {
  readonly exp: number;
  /** Empty at the highest level. */
  readonly nextName: string;
  readonly nextNeed: number;
  /** What is still missing for the next level besides experience. */
  readonly gateText: string;
  /** Progress towards the next level, 0 to 100. */
  readonly pct: number;
}

export function levelInfo(experience: number | undefined, stats: LevelStats = {}): LevelInfo {
  const exp = Math.max(0, Math.floor(number(experience)));
  const exempt = isExempt(stats);
  const target = Math.max(floorOf(stats), within(stats.levelOverride, 0, 6));
  const shown = Math.max(exp, target ? levelAt(target).need : 0);
  const gated = hasGates(stats) && !exempt && !within(stats.levelOverride, 0, 6);
  const earned = earnedLevel(shown, gated ? stats : null);
  // An old reply of the server may lag behind, so its level only ever lifts.
  const reached = within(Math.max(within(stats.lv, 0, 6), target, earned), 1, 6);
  const level = levelAt(exempt ? reached : Math.min(reached, securityCap(stats.securityScore)));
  const next = LEVELS[level.lv];

  const { need, ...badge } = level;
  const share = next ? (shown - need) / (next.need - need) : 1;
  return {
    ...badge,
    exp,
    nextName: next?.name ?? '',
    nextNeed: next?.need ?? exp,
    gateText: next && gated ? missingText(next.lv, stats) : '',
    pct: within(Math.round(share * 100), 0, 100),
  };
}

function levelAt(lv: number): Level {
  return LEVELS[Math.floor(lv) - 1] ?? LEVELS[0];
}

function within(value: number | undefined, least: number, most: number): number {
  return Math.min(most, Math.max(least, number(value)));
}

function isOfficial(stats: LevelStats): boolean {
  return Boolean(stats.official) || stats.uid === 'official';
}

function isCertified(stats: LevelStats): boolean {
  return (
    Boolean(stats.officialCert) ||
    (Boolean(stats.v) && stats.vType === 'blue' && stats.vSub === '官方账号')
  );
}

/** Official and certified accounts follow rules of their own: no gates, no cap. */
export function isExempt(stats: LevelStats): boolean {
  return isOfficial(stats) || isCertified(stats);
}

function floorOf(stats: LevelStats): number {
  if (isOfficial(stats)) return 6;
  if (isCertified(stats)) return 5;
  return stats.v ? 3 : 0;
}

function hasGates({ posts, friends, streak, streakBest }: LevelStats): boolean {
  return [posts, friends, streak, streakBest].some((count) => count !== undefined);
}

/** The highest level that can be climbed to; with stats, every gate on the way has to be open. */
function earnedLevel(exp: number, stats: LevelStats | null): number {
  let earned = 1;
  for (const { lv, need } of LEVELS) {
    if (need > exp || (stats && !passes(lv, stats))) break;
    earned = lv;
  }
  return earned;
}

function passes(lv: number, stats: LevelStats): boolean {
  const missing = missingFor(lv, stats);
  return !((missing.streak && !(lv === 3 && stats.v)) || missing.posts || missing.friends);
}

function missingFor(lv: number, stats: LevelStats) {
  const { streak = 0, posts = 0, friends = 0 } = LEVEL_GATES[lv] ?? {};
  return {
    streak: Math.max(number(stats.streakBest), number(stats.streak)) < streak,
    posts: number(stats.posts) < posts,
    friends: number(stats.friends) < friends,
  };
}

function missingText(lv: number, stats: LevelStats): string {
  const gate = LEVEL_GATES[lv];
  const missing = missingFor(lv, stats);
  const parts = [
    missing.streak && gate?.text,
    missing.posts && `累计发布 ${gate?.posts} 篇帖子`,
    missing.friends && `拥有 ${gate?.friends} 位互关好友`,
  ].filter(Boolean);
  return parts.length ? `还需${parts.join('，')}` : '';
}

/** A low security score holds the level down, also one that an operator set. */
export function securityCap(score: number | undefined): number {
  if (score === undefined || Number.isNaN(score) || score >= 90) return 6;
  if (score >= 75) return 5;
  return score >= 50 ? 4 : 3;
}

/** Estimate for accounts whose record holds no experience. */
export function expOf(posts = 0, likes = 0, friends = 0): number {
  return posts * 5 + likes + friends * XP_RULES.friend;
}

export function totalExp(
  me: { xp?: number },
  posts?: number,
  likes?: number,
  friends?: number,
): number {
  return me.xp ?? expOf(posts, likes, friends);
}
