import { OFFICIAL } from '../core/document/store-members';
import type { User } from '../core/records';
import { type LevelInfo, levelInfo } from '../core/rules/levels';

/** Undefined while it is not known, which holds no level down. */
export function scoreOf({ security, securityScore }: User): number | undefined {
  return security?.score ?? securityScore;
}

/** The level of any member; `posts` and `friends` are those that this phone can count. */
export function memberLevel(
  uid: string,
  user: User,
  { posts, friends }: { posts: number; friends: number },
): LevelInfo {
  const { streak = 0, streakBest = 0, postCount = 0 } = user;
  const { v, vType, vSub, officialCert, levelOverride, lv } = user;
  return levelInfo(user.xp, {
    v,
    vType,
    vSub,
    officialCert,
    levelOverride,
    lv,
    uid,
    friends,
    streak,
    posts: Math.max(posts, postCount),
    streakBest: Math.max(streak, streakBest),
    official: user.official || uid === OFFICIAL,
    securityScore: scoreOf(user),
  });
}
