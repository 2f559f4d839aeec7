import { Store } from '../../core/document/store';
import { levelInfo } from '../../core/rules/levels';
import { ui } from '../../shell/state/ui';

/** What the composer offers goes by this level, worked out anew each time: the server may change it. */
export function composeLevel(): number {
  const { me } = Store.get();
  const { levelOverride, lv, uid, v, vType, vSub, officialCert, streak, streakBest, postCount } =
    me;
  const friends = Math.max(ui.mutualCount ?? 0, me.mutualCount ?? 0);
  return levelInfo(me.xp, {
    levelOverride,
    lv,
    uid,
    v,
    vType,
    vSub,
    officialCert,
    streak,
    streakBest,
    posts: postCount,
    friends,
  }).lv;
}
