import { sameUid } from '../../../core/base/identity';
import { Store } from '../../../core/document/store';
import type { Achievement } from '../../../core/records';
import { ACHIEVEMENTS, achOf, QUALITY_LABEL } from '../../../core/rules/achievements';
import { isOfficial } from '../../../shell/members/follow-state';
import { myStats } from '../../own-stats';

/** What a member's wall and the dialogs on it are drawn from. */
export function achPool(uid: string): Achievement[] {
  if (isOfficial(uid)) return teamList();
  const list = sameUid(uid, 'me') ? listedAchievements() : Store.knownUser(uid)?.achievements;
  return list?.map(complete) ?? [];
}

/** The account's own as the server lists them, or as this phone counts them while it lists none. */
export function listedAchievements(): readonly Achievement[] {
  const { me } = Store.get();
  return me.achievements?.length ? me.achievements : achOf(me, myStats());
}

/** The first day of the community. */
const TEAM_SINCE = Date.parse('2026-11-11T00:00:00+08:00');

/** The team holds all that is no secret, and takes nobody's place among the first. */
function teamList(): Achievement[] {
  return ACHIEVEMENTS.filter((one) => !one.hidden).map(({ kind: _, limited = 0, ...one }) => ({
    ...one,
    qualityLabel: QUALITY_LABEL[one.quality],
    now: one.target,
    got: true,
    on: true,
    hidden: false,
    limited: limited > 0,
    limit: limited,
    ordinal: 0,
    unlockedAt: TEAM_SINCE,
  }));
}

/** A short record must not tell a secret, nor stand without a name, only because it is short. */
function complete(sent: Achievement): Achievement {
  const known = ACHIEVEMENTS.find(({ key }) => key === sent.key);
  if (!known) return sent;
  const { name, mark, desc, target, quality, color, hidden = false, limited = 0 } = known;
  return {
    name,
    mark,
    desc,
    target,
    quality,
    color,
    hidden,
    limited: limited > 0,
    limit: limited,
    qualityLabel: QUALITY_LABEL[quality],
    ...sent,
  };
}

/** Everything there is to reach, with what the account has reached of it. */
export function ownAchievements(): Achievement[] {
  const { me } = Store.get();
  const sent = new Map(me.achievements?.map((one) => [one.key, one]));
  return achOf(me, myStats()).map((one) => {
    const word = sent.get(one.key);
    if (!word) return one;
    const { got = false, unlockedAt = one.unlockedAt, timeHidden = one.timeHidden, now } = word;
    return {
      ...one,
      got,
      on: word.on !== false,
      ...(unlockedAt !== undefined && { unlockedAt }),
      ...(timeHidden !== undefined && { timeHidden }),
      // Most of what is counted here this phone cannot know.
      ...(!got && now !== undefined && { now }),
    };
  });
}

/** The keys of all that is got, by the page's reading and by that of the profile's red dot. */
export function gotKeys(): string[] {
  const { me } = Store.get();
  const all = [...ownAchievements(), ...achOf(me, myStats())];
  return [...new Set(all.flatMap(({ got, key }) => (got ? key : [])))];
}
