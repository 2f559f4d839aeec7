import { Store } from '../../../core/document/store';
import {
  isExempt,
  type LevelInfo,
  levelInfo,
  securityCap,
  totalExp,
} from '../../../core/rules/levels';
import { myStats } from '../../own-stats';

export function ownLevel(): LevelInfo {
  const stats = myStats();
  const { posts, likes, friends } = stats;
  return levelInfo(totalExp(Store.get().me, posts, likes, friends), stats);
}

/** From this score on nothing holds the level down. */
const FREE = 90;

/** The level that a low security score does not let the account pass; null when it may go all the way. */
export function levelCap(): { score: number; cap: number } | null {
  const { me } = Store.get();
  // An account whose score never came is stored with 0, and with 100 in its record.
  const score = me.securityScore || me.security?.score;
  if (score === undefined || !(score < FREE) || isExempt(myStats())) return null;
  return { score, cap: securityCap(score) };
}
