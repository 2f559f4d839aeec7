import { achievementsOf } from './achievements';
import { birthdayOf, isBirthday } from './birthdays';
import { DAY, dayKey, weekKey } from './days';
import {
  followersOf,
  friendsOf,
  levelOf,
  postCount,
  shownGains,
  streakOf,
  xpSince,
} from './growth';
import type { Member } from './records';
import { safetyRecord, scoreLevel, scoreOf } from './safety-record';
import { OFFICIAL, type World } from './world';

/** Who somebody is, as authors, peers and list entries carry it. */
export function briefOf(world: World, member: Member) {
  return {
    uid: member.uid,
    name: member.name,
    code: member.code,
    avatar: member.avatar,
    photo: member.photo,
    note: member.note,
    official: member.official,
    v: member.vType !== '',
    vType: member.vType,
    vSub: member.vSub,
    xp: shownGains(member).xp,
    ...levelOf(world, member),
    frame: member.frame,
    title: member.title,
    nameColor: member.nameColor,
    minorMode: member.minor.on,
    minorForced: member.minor.forced,
  };
}

function restrictions(world: World, member: Member) {
  const now = world.now();
  return {
    banned: member.banned,
    muted: member.muteUntil > now,
    muteUntil: member.muteUntil,
    postBlocked: member.postBlockUntil > now,
    postBlockUntil: member.postBlockUntil,
    msgBlocked: member.msgBlockUntil > now,
    msgBlockUntil: member.msgBlockUntil,
    followBlocked: member.followBlocked,
    messageBlocked: member.messageBlocked,
  };
}

/** What every visitor of a profile may see. */
function profileOf(world: World, member: Member) {
  const score = scoreOf(world, member);
  return {
    ...briefOf(world, member),
    ...restrictions(world, member),
    bio: member.bio,
    joined: member.joined,
    bg: member.bg,
    bgImg: member.bgImg,
    lvShow: member.lvShow,
    levelOverride: member.levelOverride,
    officialCert: member.officialCert,
    gender: member.gender,
    genderVisible: member.genderVisible,
    streak: streakOf(world, member),
    streakBest: Math.max(member.streakBest, streakOf(world, member)),
    postCount: postCount(world, member),
    mutualCount: friendsOf(world, member).length,
    flowerReceived: shownGains(member).flowerReceived,
    birthdayToday: isBirthday(member, world.now()),
    securityScore: score,
    securityLevel: scoreLevel(score),
    lowScore: score < 75,
    safetyNotice: score < 75 ? '该账号安全分较低，请注意保护个人信息' : '',
    achTimePublic: member.achTimePublic,
    mbti: member.mbtiShow ? member.mbti : '',
  };
}

export function relation(viewer: Member | undefined, member: Member) {
  const follow = viewer?.following.includes(member.uid) ?? false;
  const followsMe = viewer ? member.following.includes(viewer.uid) : false;
  return { follow, followsMe, mutual: member.official || (follow && followsMe) };
}

/** Another member's profile, for whoever looks at it. */
export function publicOf(world: World, member: Member, viewer?: Member) {
  // Who may still get a limited one can be seen on every wall.
  const wall = achievementsOf(world, member).filter((entry) => entry.got || entry.limited);
  return {
    ...profileOf(world, member),
    ...relation(viewer, member),
    gender: member.genderVisible ? member.gender : '',
    birthday: member.birthdayShow
      ? { text: birthdayOf(member, world.now()).text, show: true }
      : null,
    achievements: member.achTimePublic
      ? wall
      : wall.map((entry) => ({ ...entry, unlockedAt: 0, timeHidden: true })),
    ach: wall
      .filter((entry) => entry.got && entry.on)
      .slice(0, 3)
      .map((entry) => entry.key),
  };
}

/** The whole account, for the member alone. */
export function accountOf(world: World, member: Member) {
  const now = world.now();
  const today = dayKey(now);
  const inWeek = (times: readonly number[]) =>
    times.filter((ts) => weekKey(ts) === weekKey(now)).length;
  const { lv } = levelOf(world, member);
  const reports = world.reports.filter(
    ({ byUid, type }) => byUid === member.uid && !/^(appeal|verify)/.test(type),
  );
  const handled = reports.filter((report) => report.status === 'done');
  const official = world.members.get(OFFICIAL);
  const withOfficial = (uids: string[]) =>
    official && member.uid !== OFFICIAL ? [...new Set([OFFICIAL, ...uids])] : uids;

  return {
    ...profileOf(world, member),
    inviteCode: member.inviteCode,
    xp: member.xp,
    flowerReceived: member.flowerReceived,
    ...xpSince(world, member),
    xpDayKey: today,
    xpWeekKey: weekKey(now),
    xpLog: member.xpLog.slice(0, 50),
    today,
    checkinDays: member.checkins.slice(-30),
    lastCheckin: member.checkins.at(-1) ?? '',
    checkinToday: member.checkins.at(-1) === today,
    checkinTotal: member.checkins.length,
    flowers: member.flowers,
    achievements: achievementsOf(world, member),
    achShow: member.achShow,
    nameChanges: inWeek(member.renamed),
    nameQuota: [1, 2, 2, 3, 3, 4][lv - 1],
    avatarChanges: inWeek(member.newAvatar),
    avatarQuota: [1, 3, 4, 5, 6, 8][lv - 1],
    bgChanges: inWeek(member.newBackground),
    bgQuota: 3,
    birthday: member.birthday,
    birthdaySelf: birthdayOf(member, now),
    birthdayLocked: member.birthday !== null,
    birthdayAge: birthdayOf(member, now).age,
    mbti: member.mbti,
    mbtiShow: member.mbtiShow,

    security: safetyRecord(world, member),
    securityEmail: member.securityEmail,
    securityEmailAt: member.securityEmailAt,
    reportStats: {
      total: reports.length,
      success: handled.filter((report) => report.act !== 'ignore').length,
      pending: reports.length - handled.length,
    },
    myReports: reports
      .filter((report) => report.ts > now - 7 * DAY)
      .slice(-60)
      .reverse()
      .map((report) => ({ ...report, typeLabel: REPORT_LABELS[report.type] ?? '内容' })),
    riskControl: member.riskControl,
    riskReview: member.riskReview,
    riskDevice: flaggedDevice(world, member),

    following: withOfficial(member.following.toReversed()),
    followers: withOfficial(followersOf(world, member).map((one) => one.uid)),
    friends: withOfficial(friendsOf(world, member).map((one) => one.uid)),
    blocked: member.blocked,
    followNotices: member.followNotices.flatMap(({ uid, ts }) => {
      const other = world.members.get(uid);
      return other ? [{ uid, name: other.name, avatar: other.avatar, photo: other.photo, ts }] : [];
    }),
  };
}

function flaggedDevice(world: World, member: Member): { id: string; active: boolean } | null {
  const used = [...world.sessions.values()].filter((session) => session.uid === member.uid);
  const found = used.find(({ device }) => world.devices.get(device)?.risky);
  return found ? { id: found.device, active: true } : null;
}

export const REPORT_LABELS: Readonly<Record<string, string>> = {
  post: '帖子',
  comment: '评论',
  msg: '私信',
  chat: '会话',
  user: '用户',
  avatar: '头像',
  birthday_wish: '生日祝福',
  verify: '认证申请',
  treehole: '树洞留言',
  letter: '匿名信',
  letter_reply: '匿名信的回复',
};
