import { idMap } from '../../core/base/id-map';
import { serverDayKey } from '../../core/base/time';
import type { AccountReply } from '../../core/readers/read-account';
import { blankSecurity } from '../../core/readers/read-security';
import type { Me, RiskCase } from '../../core/records';
import { LOW_SCORE } from '../../core/rules/standing';
import {
  bestStreakOf,
  filledOr,
  type Known,
  kept,
  keptOr,
  lastCheckinOf,
  or,
  type Rule,
  scoreOf,
  streakOf,
} from './account-rules';

interface Field<T> {
  /** What the server's full record of the account makes of it. Without a rule that says nothing of it. */
  full?: Rule<T>;
  /** The same for the shorter reply to a sign-in: there an old value would often mislead. */
  signIn?: Rule<T>;
  /** Others see it: it also stands in the account's own profile among the members. */
  seen?: true;
  /** The member chooses it. The choice wins against an answer that left the server before it. */
  chosen?: true;
}

type Fields = { readonly [K in keyof Me]-?: Field<Exclude<Me[K], undefined>> };

/** One rule for both replies: that of the account, and that of a sign-in. */
const always = <T>(rule: Rule<T>) => ({ full: rule, signIn: rule });
const openCase = (risk: RiskCase | null = null) => (risk?.active === false ? null : risk);
const newest =
  <T>(most: number) =>
  (sent: T[] | undefined, stored: T[] = []): T[] =>
    sent?.slice(-most) ?? stored;

/** Written by this phone, or by a feature that asks for it itself. */
const ELSEWHERE = {};
/** Said of other members only. */
const OF_OTHERS = {};

/**
 * All that an account has. A new field is named here, in its type and in its reader; one that its member edits
 * also in `profiles/edit/`, where the answer to the form is taken over.
 */
const FIELDS: Fields = {
  uid: { ...always(or('')), seen: true },
  code: { ...always(or('')), seen: true },
  name: { ...always(or('')), seen: true, chosen: true },
  // The server's password leaves no trace on the phone.
  pass: { signIn: () => '' },
  avatar: { ...always(or(0)), seen: true, chosen: true },
  photo: { ...always(or('')), seen: true, chosen: true },
  bio: { full: kept, seen: true, chosen: true },
  note: { seen: true },
  bg: always(or(0)),
  bgImg: { ...always(or('')), chosen: true },
  nameColor: { ...always(or('')), chosen: true },
  gender: { ...always(or('')), chosen: true },
  genderVisible: { full: kept, chosen: true },
  joined: { ...always(kept), seen: true },
  v: { ...always(or(false)), seen: true },
  vType: { ...always((sent) => sent || 'blue'), seen: true },
  vSub: { ...always(or('')), seen: true },
  official: {
    full: (sent, stored, { reply }) => sent ?? (reply.uid === 'official' || Boolean(stored)),
    signIn: (sent, _, { reply }) => sent ?? reply.uid === 'official',
  },
  officialCert: always(or(false)),
  frame: { full: kept },
  title: { full: kept },
  mbti: { full: kept },
  mbtiShow: { full: kept },
  inviteCode: { full: filledOr('') },
  nameChanges: always(or(0)),
  nameQuota: { full: (sent) => sent || 2, signIn: or(2) },
  avatarChanges: always(or(0)),
  avatarQuota: { full: (sent) => sent || 3, signIn: or(3) },
  bgChanges: { full: kept },
  bgQuota: { full: kept },

  xp: { full: kept, signIn: keptOr(0), seen: true },
  xpDay: { full: kept, signIn: or(0) },
  xpWeek: { full: kept, signIn: or(0) },
  xpDayKey: { full: kept },
  xpWeekKey: { full: kept },
  xpLog: { full: (sent, stored = []) => sent?.slice(0, 50) ?? stored },
  lv: { ...always(kept), seen: true },
  levelName: { full: filledOr(''), signIn: (sent) => sent || undefined, seen: true },
  levelOverride: { full: kept },
  lvShow: { ...always(or('lv')), chosen: true },
  serverDay: { full: kept },
  phoneDay: {
    full: (_sent, stored, { reply, now }) => (reply.serverDay ? serverDayKey(now) : stored),
  },
  streak: { full: (_sent, _stored, known) => streakOf(known), signIn: or(0) },
  streakBest: { full: (_sent, _stored, known) => bestStreakOf(known), signIn: keptOr(0) },
  lastCheckin: always((_sent, _stored, known) => lastCheckinOf(known)),
  checkinDays: always(newest(30)),
  checkinToday: { full: (sent, stored) => sent || Boolean(stored), signIn: or(false) },
  checkinTotal: { full: kept, signIn: keptOr(0) },
  achievements: { full: (sent, stored = []) => sent ?? stored, signIn: (sent = []) => sent },
  achShow: always((sent, stored) => sent ?? stored ?? idMap()),
  achTimePublic: always(or(true)),
  postCount: { full: kept, seen: true },
  mutualCount: { full: kept, seen: true },
  flowers: { full: kept, signIn: keptOr(0) },
  flowerReceived: { full: kept, signIn: keptOr(0), seen: true },
  followNotices: { full: newest(20) },

  birthday: always(kept),
  birthdaySelf: always(kept),
  birthdayLocked: always(kept),
  birthdayToday: always(kept),
  birthdayAge: always(kept),

  security: {
    full: (sent, stored, { reply, me }) =>
      sent ?? stored ?? blankSecurity(reply.securityScore ?? me.securityScore),
    signIn: (sent, _, { reply }) => sent ?? blankSecurity(reply.securityScore),
    seen: true,
  },
  securityScore: { full: (_sent, _stored, known) => scoreOf(known), seen: true },
  securityLevel: { full: filledOr(''), seen: true },
  lowScore: { full: (_sent, _stored, known) => scoreOf(known) < LOW_SCORE, seen: true },
  securityEmail: always(or('')),
  securityEmailAt: always(or(0)),
  reportStats: always((sent) => sent ?? { total: 0, success: 0, pending: 0 }),
  myReports: always((sent = []) => sent.slice(0, 60)),
  safetyNotice: { ...always(or('')), seen: true },
  banned: { ...always(or(false)), seen: true },
  muteUntil: { full: keptOr(0), signIn: or(0), seen: true },
  muted: { ...lasting('muteUntil'), seen: true },
  postBlockUntil: { full: keptOr(0), signIn: or(0), seen: true },
  postBlocked: { ...lasting('postBlockUntil'), seen: true },
  msgBlockUntil: { full: keptOr(0), seen: true },
  msgBlocked: { full: lasting('msgBlockUntil').full, seen: true },
  followBlocked: always(or(false)),
  messageBlocked: always(or(false)),
  riskControl: { full: openCase },
  riskReview: { full: openCase },
  riskDevice: { full: (sent = null) => sent },
  minorMode: { seen: true },
  minorForced: { seen: true },
  blocked: { signIn: (sent = []) => sent },

  // `relation.ts` keeps them in line with all other lists of members.
  following: ELSEWHERE,
  followers: ELSEWHERE,
  favs: ELSEWHERE,
  riskNoticeKey: ELSEWHERE,
  flowerLog: ELSEWHERE,
  flowerTasks: ELSEWHERE,
  flowerXpStep: ELSEWHERE,
  flowerXpReward: ELSEWHERE,
  featuredMin: ELSEWHERE,
  featuredXp: ELSEWHERE,
  inviteCodeUsed: ELSEWHERE,

  level: OF_OTHERS,
  levelColor: OF_OTHERS,
  levelBg: OF_OTHERS,
  frameId: OF_OTHERS,
  titleName: OF_OTHERS,
  minor: OF_OTHERS,
  vReason: OF_OTHERS,
  ach: OF_OTHERS,
  posts: OF_OTHERS,
  follow: OF_OTHERS,
  followsMe: OF_OTHERS,
  mutual: OF_OTHERS,
  deleted: OF_OTHERS,
  bot: OF_OTHERS,
  flowerSent: OF_OTHERS,
  lettersSent: OF_OTHERS,
  letterReplies: OF_OTHERS,
  mineHardWinsV2: OF_OTHERS,
  _loading: OF_OTHERS,
  _achFetching: OF_OTHERS,
  _achFetchedAt: OF_OTHERS,
};

/** A restriction holds until its time is over, also where the server does not say that it does. */
function lasting(until: 'muteUntil' | 'postBlockUntil' | 'msgBlockUntil') {
  return {
    full: (sent: boolean | undefined, _: unknown, { reply, me, now }: Known) =>
      sent || (reply[until] ?? me[until] ?? 0) > now,
    signIn: (sent: boolean | undefined, _: unknown, { reply, now }: Known) =>
      sent || (reply[until] ?? 0) > now,
  };
}

const NAMES = Object.keys(FIELDS) as (keyof Me)[];

/** What a reply of the server makes of the stored account. */
export function accountAfter(
  kind: 'full' | 'signIn',
  reply: AccountReply,
  me: Me,
  now = Date.now(),
): Partial<Me> {
  const changed: Partial<Me> = {};
  const take = <K extends keyof Me>(name: K): void => {
    const rule = FIELDS[name][kind] as Rule<Me[K]> | undefined;
    const value = rule?.(reply[name] as Me[K] | undefined, me[name], { reply, me, now });
    if (value !== undefined) changed[name] = value;
  };
  NAMES.forEach(take);
  return changed;
}

export function accountFieldsThat(are: 'seen' | 'chosen'): (keyof Me)[] {
  return NAMES.filter((name) => FIELDS[name][are]);
}
