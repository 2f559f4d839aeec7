import { API } from '../core/api';
import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { OFFICIAL } from '../core/document/store-members';
import type { LevelStats } from '../core/rules/levels';
import { ui } from '../shell/state/ui';

/** What the account has done so far, for its level and its achievements. */
export type OwnStats = {
  [K in Exclude<keyof LevelStats, 'securityScore'>]-?: NonNullable<LevelStats[K]>;
};

/** The server has also counted posts and friends that this phone does not know. */
export function myStats(): OwnStats {
  const { me, posts, friends } = Store.get();
  const mutual = API.isRemote() ? ui.mutualCount : friends.length;
  const own = posts.filter((post) => sameUid(post.uid, 'me'));
  return {
    posts: Math.max(own.length, me.postCount ?? 0),
    likes: own.reduce((sum, post) => sum + post.likes, 0),
    friends: Math.max(mutual ?? 0, me.mutualCount ?? 0),
    streak: me.streak ?? 0,
    streakBest: Math.max(me.streakBest ?? 0, me.streak ?? 0),
    v: me.v,
    vType: me.vType || 'blue',
    vSub: me.vSub ?? '',
    levelOverride: me.levelOverride ?? 0,
    lv: me.lv ?? 0,
    uid: me.uid ?? '',
    official: me.uid === OFFICIAL,
    officialCert: me.officialCert ?? false,
  };
}
