import { idMap } from '../core/id-map';
import type { AccountReply } from '../core/read-account';
import { blankSecurity } from '../core/read-security';
import type { Me } from '../core/records';

/**
 * What a sign-in makes of the stored account. The reply is shorter than the server's later records of
 * the account, and what it leaves out counts as nothing where an old value would mislead.
 */
export function accountFromSignIn(reply: AccountReply, me: Me, now: number): Partial<Me> {
  return {
    ...identityOf(reply),
    ...growthOf(reply, me),
    ...standingOf(reply, now),
    ...birthdayOf(reply),
  };
}

function identityOf(reply: AccountReply): Partial<Me> {
  return {
    uid: reply.uid ?? '',
    name: reply.name ?? '',
    code: reply.code ?? '',
    // The server's password leaves no trace on the phone.
    pass: '',
    avatar: reply.avatar ?? 0,
    photo: reply.photo ?? '',
    v: reply.v ?? false,
    vType: reply.vType || 'blue',
    vSub: reply.vSub ?? '',
    official: reply.official ?? reply.uid === 'official',
    officialCert: reply.officialCert ?? false,
    bg: reply.bg ?? 0,
    bgImg: reply.bgImg ?? '',
    nameColor: reply.nameColor ?? '',
    gender: reply.gender ?? '',
    nameChanges: reply.nameChanges ?? 0,
    nameQuota: reply.nameQuota ?? 2,
    avatarChanges: reply.avatarChanges ?? 0,
    avatarQuota: reply.avatarQuota ?? 3,
    ...(reply.joined !== undefined && { joined: reply.joined }),
  };
}

function growthOf(reply: AccountReply, me: Me): Partial<Me> {
  return {
    xp: reply.xp ?? me.xp ?? 0,
    xpDay: reply.xpDay ?? 0,
    xpWeek: reply.xpWeek ?? 0,
    streak: reply.streak ?? 0,
    streakBest: reply.streakBest ?? me.streakBest ?? 0,
    checkinDays: reply.checkinDays?.slice(-30) ?? me.checkinDays ?? [],
    checkinTotal: reply.checkinTotal ?? me.checkinTotal ?? 0,
    checkinToday: reply.checkinToday ?? false,
    lastCheckin: reply.lastCheckin ?? me.lastCheckin ?? '',
    flowers: reply.flowers ?? me.flowers ?? 0,
    flowerReceived: reply.flowerReceived ?? me.flowerReceived ?? 0,
    lvShow: reply.lvShow === 'name' ? 'name' : 'lv',
    ...(reply.lv !== undefined && { lv: reply.lv }),
    ...(reply.levelName && { levelName: reply.levelName }),
    achievements: reply.achievements ?? [],
    achShow: reply.achShow ?? me.achShow ?? idMap(),
    achTimePublic: reply.achTimePublic ?? true,
  };
}

function standingOf(reply: AccountReply, now: number): Partial<Me> {
  const { muteUntil = 0, postBlockUntil = 0 } = reply;
  return {
    security: reply.security ?? blankSecurity(reply.securityScore),
    securityEmail: reply.securityEmail ?? '',
    securityEmailAt: reply.securityEmailAt ?? 0,
    reportStats: reply.reportStats ?? { total: 0, success: 0, pending: 0 },
    myReports: reply.myReports?.slice(0, 60) ?? [],
    banned: reply.banned ?? false,
    muteUntil,
    muted: reply.muted || muteUntil > now,
    postBlockUntil,
    postBlocked: reply.postBlocked || postBlockUntil > now,
    followBlocked: reply.followBlocked ?? false,
    messageBlocked: reply.messageBlocked ?? false,
    safetyNotice: reply.safetyNotice ?? '',
    blocked: reply.blocked ?? [],
  };
}

/** A reply without a birthday says nothing about it. */
function birthdayOf(reply: AccountReply): Partial<Me> {
  const { birthday, birthdaySelf, birthdayLocked, birthdayToday, birthdayAge } = reply;
  return {
    ...(birthday !== undefined && { birthday }),
    ...(birthdaySelf && { birthdaySelf }),
    ...(birthdayLocked !== undefined && { birthdayLocked }),
    ...(birthdayToday !== undefined && { birthdayToday }),
    ...(birthdayAge !== undefined && { birthdayAge }),
  };
}
