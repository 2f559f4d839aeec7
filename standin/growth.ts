import { dayKey, runOfDays, weekKey } from './days';
import type { Member, Post } from './records';
import { isFriend, type World } from './world';

/** Experience from which each level is reached, and what else it asks for. */
const LADDER = [
  { need: 0, name: '小檀包' },
  { need: 120, name: '檀芽' },
  { need: 420, name: '檀音', streak: 3 },
  { need: 1200, name: '檀翼', posts: 5 },
  { need: 3000, name: '檀辉', friends: 10 },
  { need: 6500, name: '星海檀神', posts: 20, streak: 7 },
];

const DAY_LIMIT = 60;
const WEEK_LIMIT = 300;

export function friendsOf(world: World, member: Member): Member[] {
  return member.following.flatMap((uid) => {
    const other = world.members.get(uid);
    return other && !other.official && isFriend(member, other) ? [other] : [];
  });
}

export function followersOf(world: World, member: Member): Member[] {
  return [...world.members.values()].filter((one) => one.following.includes(member.uid));
}

/** The posts under the member's name. What others can count leaves the anonymous ones out. */
export function signedPosts(world: World, member: Member): Post[] {
  return world.posts.filter((post) => post.uid === member.uid && !post.anon);
}

export function postCount(world: World, member: Member): number {
  return signedPosts(world, member).length;
}

/**
 * What others see of the experience and flowers that a member has received. Whoever likes an anonymous post, or
 * sends it flowers, would only have to look whose number has risen.
 */
export function shownGains({ xp, xpLog, flowerReceived, flowerLog }: Member) {
  return {
    xp: xpLog.reduce((left, one) => left - (one.hidden ? one.amount : 0), xp),
    flowerReceived: flowerLog.reduce(
      (left, one) => left - (one.hidden ? one.delta : 0),
      flowerReceived,
    ),
  };
}

export function streakOf(world: World, member: Member): number {
  return runOfDays(member.checkins, world.now());
}

export function levelOf(world: World, member: Member): { lv: number; levelName: string } {
  const floor = member.official ? 6 : member.officialCert ? 5 : member.vType ? 3 : 1;
  const streak = Math.max(member.streakBest, streakOf(world, member));
  let reached = 1;
  for (const [i, step] of LADDER.entries()) {
    const open =
      member.xp >= step.need &&
      streak >= (step.streak ?? 0) &&
      (!step.posts || postCount(world, member) >= step.posts) &&
      (!step.friends || friendsOf(world, member).length >= step.friends);
    if (!open) break;
    reached = i + 1;
  }
  const lv = member.levelOverride || Math.max(floor, reached);
  return { lv, levelName: LADDER[lv - 1]?.name ?? '' };
}

function earned(member: Member, fits: (ts: number) => boolean): number {
  return member.xpLog
    .filter((entry) => entry.capped && entry.amount > 0 && fits(entry.ts))
    .reduce((sum, entry) => sum + entry.amount, 0);
}

export function xpSince(world: World, member: Member): { xpDay: number; xpWeek: number } {
  const now = world.now();
  return {
    xpDay: earned(member, (ts) => dayKey(ts) === dayKey(now)),
    xpWeek: earned(member, (ts) => weekKey(ts) === weekKey(now)),
  };
}

/** Gives experience within the daily and weekly limits, and says what came of it. */
export function reward(
  world: World,
  member: Member,
  amount: number,
  label: string,
  hidden = false,
): { gain: number; capReason: string; xp: number; xpDay: number; xpDayLimit: number } {
  const { xpDay, xpWeek } = xpSince(world, member);
  const gain = Math.max(0, Math.min(amount, DAY_LIMIT - xpDay, WEEK_LIMIT - xpWeek));
  if (gain > 0) addXp(world, member, gain, label, { capped: true, hidden });
  const weekly = gain === 0 && WEEK_LIMIT <= xpWeek;
  return {
    gain,
    capReason: weekly ? '本周经验上限已满，下周一 0 点恢复' : '',
    xp: member.xp,
    xpDay: xpDay + gain,
    xpDayLimit: DAY_LIMIT,
  };
}

/** Changes experience outside the limits, as mails and operators do. */
export function addXp(
  world: World,
  member: Member,
  amount: number,
  label: string,
  { capped = false, hidden = false } = {},
): void {
  const before = member.xp;
  member.xp = Math.max(0, before + amount);
  member.xpLog.unshift({
    label,
    ts: world.now(),
    amount,
    before,
    after: member.xp,
    capped,
    hidden,
  });
}
