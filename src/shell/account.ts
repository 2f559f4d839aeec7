import { G } from '../core/app';
import { record } from '../core/read';
import { type AccountReply, readAccount } from '../core/read-account';
import { readFrame, readTitle } from '../core/read-person';
import { blankSecurity } from '../core/read-security';
import type { Me, RiskCase, User } from '../core/records';
import { sentFields } from '../core/sent-fields';
import { LOW_SCORE } from '../core/standing';
import { readStored } from '../core/storage';
import { Store } from '../core/store';
import { hasMissedADay, streakFromCheckinDays } from './checkin-streak';
import { heedLists } from './relation';
import { noteRiskCase } from './risk-notice';
import { ui } from './ui';

/**
 * Brings the stored account in line with the server's record of it. The record must be complete:
 * follow lists that it lacks count as empty. The caller repaints.
 */
export function applyMe(sent: unknown): void {
  const reply = readAccount(sent);
  if (!reply) return;
  const { me } = Store.get();
  Object.assign(
    me,
    identityOf(reply, me),
    growthOf(reply, me),
    standingOf(reply, me),
    restrictionsOf(reply, me),
    sentFields(reply, KEPT_WHEN_MISSING),
  );
  tryOnTestDecor(me);
  noteRiskCase(me);
  applyRelations(reply);
  copyToUsers(me);
  Store.save();
}

function identityOf(reply: AccountReply, me: Me): Partial<Me> {
  return {
    uid: reply.uid ?? '',
    name: reply.name ?? '',
    code: reply.code ?? '',
    avatar: reply.avatar ?? 0,
    photo: reply.photo ?? '',
    bio: reply.bio ?? me.bio,
    v: reply.v ?? false,
    vType: reply.vType || 'blue',
    vSub: reply.vSub ?? '',
    official: reply.official ?? (reply.uid === 'official' || Boolean(me.official)),
    officialCert: reply.officialCert ?? false,
    bg: reply.bg ?? 0,
    bgImg: reply.bgImg ?? '',
    nameColor: reply.nameColor ?? '',
    gender: reply.gender ?? '',
    inviteCode: reply.inviteCode || me.inviteCode || '',
    nameChanges: reply.nameChanges ?? 0,
    nameQuota: reply.nameQuota || 2,
    avatarChanges: reply.avatarChanges ?? 0,
    avatarQuota: reply.avatarQuota || 3,
  };
}

function growthOf(reply: AccountReply, me: Me): Partial<Me> {
  // The server counts some streaks too low; its own list of days knows better.
  const run = streakFromCheckinDays(reply);
  const streak = Math.max(reply.streak ?? me.streak ?? 0, hasMissedADay(reply) ? 0 : run);
  return {
    streak,
    streakBest: Math.max(reply.streakBest ?? me.streakBest ?? 0, streak, run),
    checkinDays: reply.checkinDays?.slice(-30) ?? me.checkinDays ?? [],
    checkinToday: reply.checkinToday || Boolean(me.checkinToday),
    xpLog: reply.xpLog?.slice(0, 50) ?? me.xpLog ?? [],
    levelName: reply.levelName || me.levelName || '',
    lvShow: reply.lvShow ?? 'lv',
    achievements: reply.achievements ?? me.achievements ?? [],
    achShow: reply.achShow ?? me.achShow ?? {},
    achTimePublic: reply.achTimePublic ?? true,
    followNotices: reply.followNotices?.slice(-20) ?? me.followNotices ?? [],
  };
}

function standingOf(reply: AccountReply, me: Me): Partial<Me> {
  // A score of 0 is a score.
  const known = reply.securityScore ?? me.securityScore;
  const score = Math.min(100, Math.max(0, known ?? 0));
  return {
    security: reply.security ?? me.security ?? blankSecurity(known),
    securityScore: score,
    securityLevel: reply.securityLevel || me.securityLevel || '',
    lowScore: score < LOW_SCORE,
    securityEmail: reply.securityEmail ?? '',
    securityEmailAt: reply.securityEmailAt ?? 0,
    reportStats: reply.reportStats ?? { total: 0, success: 0, pending: 0 },
    myReports: reply.myReports?.slice(0, 60) ?? [],
  };
}

function restrictionsOf(reply: AccountReply, me: Me): Partial<Me> {
  const muteUntil = reply.muteUntil ?? me.muteUntil ?? 0;
  const postBlockUntil = reply.postBlockUntil ?? me.postBlockUntil ?? 0;
  const msgBlockUntil = reply.msgBlockUntil ?? me.msgBlockUntil ?? 0;
  const now = Date.now();
  return {
    banned: reply.banned ?? false,
    muteUntil,
    muted: reply.muted || muteUntil > now,
    postBlockUntil,
    postBlocked: reply.postBlocked || postBlockUntil > now,
    msgBlockUntil,
    msgBlocked: reply.msgBlocked || msgBlockUntil > now,
    followBlocked: reply.followBlocked ?? false,
    messageBlocked: reply.messageBlocked ?? false,
    safetyNotice: reply.safetyNotice ?? '',
    riskControl: openCase(reply.riskControl),
    riskReview: openCase(reply.riskReview),
    riskDevice: reply.riskDevice ?? null,
  };
}

function openCase(risk: RiskCase | null | undefined): RiskCase | null {
  return risk && risk.active !== false ? risk : null;
}

/** The server names these when it has something to say. Until then the stored values hold. */
const KEPT_WHEN_MISSING = [
  'lv',
  'levelOverride',
  'xp',
  'xpDay',
  'xpWeek',
  'xpDayKey',
  'xpWeekKey',
  'postCount',
  'mutualCount',
  'flowers',
  'flowerReceived',
  'checkinTotal',
  'serverDay',
  'birthday',
  'birthdaySelf',
  'birthdayLocked',
  'birthdayToday',
  'birthdayAge',
  'frame',
  'title',
  'genderVisible',
  'joined',
  'bgChanges',
  'bgQuota',
  'mbti',
  'mbtiShow',
] as const satisfies (keyof Me)[];

/** While every frame is unlocked for a test, the one being tried on outlives the server's word. */
function tryOnTestDecor(me: Me): void {
  if (!G.TEST_ALL_FRAMES) return;
  const worn = record(readStored('qnl.testDecor'));
  if ('frame' in worn) me.frame = readFrame(worn.frame);
  if ('title' in worn) me.title = readTitle(worn.title);
}

/** Friends are the members who follow each other. A list that is missing is empty. */
export function applyRelations({ following, followers, friends }: AccountReply): void {
  const { uid: own } = Store.get().me;
  const others = (uids: readonly string[] = []) =>
    [...new Set(uids)].filter((uid) => uid && uid !== own);
  ui.following = others(following);
  ui.followers = others(followers);
  ui.mutual = others(friends);
  heedLists();
}

const SHOWN_TO_ALL = [
  'uid',
  'code',
  'name',
  'avatar',
  'photo',
  'v',
  'vType',
  'vSub',
  'bio',
  'note',
  'xp',
  'lv',
  'levelName',
  'joined',
  'flowerReceived',
  'postCount',
  'mutualCount',
  'security',
  'securityScore',
  'securityLevel',
  'lowScore',
  'safetyNotice',
  'banned',
  'muted',
  'muteUntil',
  'postBlocked',
  'postBlockUntil',
  'msgBlocked',
  'msgBlockUntil',
  'minorMode',
  'minorForced',
] as const satisfies (keyof User)[];

/** Pages read members from `users`, the account's own profile included. */
function copyToUsers(me: Me): void {
  if (!me.uid) return;
  const { users } = Store.get();
  const twin = /^u/i.test(me.uid) ? me.uid.slice(1) : `u${me.uid}`;
  for (const uid of users[twin] ? [me.uid, twin] : [me.uid]) {
    const user: User = { ...users[uid] };
    for (const name of SHOWN_TO_ALL) delete user[name];
    users[uid] = { ...user, ...sentFields<User, keyof User>(me, SHOWN_TO_ALL), uid };
  }
}
