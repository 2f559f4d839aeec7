import { expect, test } from 'vitest';
import { blankMe } from '../../core/base/blank';
import { readAccount } from '../../core/readers/read-account';
import type { Me } from '../../core/records';
import { accountAfter } from './account-fields';

const NOW = Date.parse('2026-11-30T12:00:00Z');

function signedIn(reply: object, stored: Partial<Me> = {}): Partial<Me> {
  const read = readAccount({ uid: 'u7', name: '晚风', code: '100042', ...reply });
  return accountAfter('signIn', read ?? {}, { ...blankMe(), ...stored }, NOW);
}

test('what a short reply leaves out is nothing, or stays', () => {
  const stored = {
    pass: 'h1',
    xp: 320,
    xpDay: 15,
    streak: 4,
    streakBest: 9,
    muteUntil: NOW + 1000,
    flowers: 6,
    checkinToday: true,
    achievements: [{ key: 'a' }],
    official: true,
    bio: '写词',
    birthdayAge: 24,
  };
  expect(signedIn({}, stored)).toMatchObject({
    pass: '',
    xp: 320,
    xpDay: 0,
    streak: 0,
    streakBest: 9,
    muteUntil: 0,
    muted: false,
    flowers: 6,
    checkinToday: false,
    achievements: [],
    official: false,
    nameQuota: 2,
    avatarQuota: 3,
    vType: 'blue',
    security: { score: 100, level: '优秀', violations: 0, banned: false },
  });
  // The account's full record brings these.
  expect(Object.keys(signedIn({}, stored))).not.toContain('bio');
  expect(Object.keys(signedIn({}, stored))).not.toContain('birthdayAge');
});

test('what the reply says counts', () => {
  const days = Array.from({ length: 45 }, (_, i) => `2026-10-${i}`);
  const reports = Array.from({ length: 80 }, (_, i) => ({ target: `${i}` }));
  const rows: [object, Partial<Me>][] = [
    [{ checkedToday: true }, { checkinToday: true }],
    [{ checkinDays: days }, { checkinDays: days.slice(15) }],
    [{ muteUntil: NOW + 5000 }, { muted: true }],
    [{ muted: true }, { muted: true }],
    [{ postBlockUntil: NOW - 5000 }, { postBlocked: false }],
    [{ uid: 'official' }, { official: true }],
    [{ lvShow: 'name' }, { lvShow: 'name' }],
    [{ achTimePublic: false }, { achTimePublic: false }],
    [{ birthdayAge: null }, { birthdayAge: 0 }],
  ];
  for (const [reply, expected] of rows) expect(signedIn(reply)).toMatchObject(expected);
  const { myReports } = signedIn({ myReports: reports });
  expect(myReports).toHaveLength(60);
  expect(myReports?.at(-1)?.target).toBe('59');
});

/** One value of each field, unlike any that stands in for a missing one. */
const FULL: { [K in keyof Me]-?: Exclude<Me[K], undefined> } = {
  ...{ uid: 'u7', code: '100042', name: '晚风', pass: 'h1', avatar: 3, photo: '/media/i_1' },
  ...{ bio: '写词', note: '记', bg: 2, bgImg: '/media/i_2', nameColor: '#123456', gender: 'f' },
  ...{ genderVisible: true, joined: 5, v: true, vType: 'yellow', vSub: '创作者', vReason: '因' },
  ...{ official: true, officialCert: true, frameId: 'f1', titleName: '星', minor: true, level: 4 },
  frame: { id: 'f1', name: '', style: '', resource: '' },
  title: { key: 'star', name: '' },
  ...{ mbti: 'INFP', mbtiShow: true, inviteCode: 'ABC', inviteCodeUsed: 'DEF' },
  ...{ nameChanges: 1, nameQuota: 5, avatarChanges: 1, avatarQuota: 6, bgChanges: 1, bgQuota: 4 },
  ...{ xp: 320, xpDay: 15, xpWeek: 30, xpDayKey: '2026-1-5', xpWeekKey: '2026-1-5' },
  ...{ xpLog: [{ ts: 1, amount: 5 }], lv: 4, levelName: '听潮', levelOverride: 5, lvShow: 'name' },
  ...{ levelColor: '#1', levelBg: '#2', serverDay: '2026-1-5', phoneDay: '2026-11-30' },
  ...{ streak: 4, streakBest: 9 },
  ...{ lastCheckin: '2026-1-5', checkinDays: ['2026-1-5'], checkinToday: true, checkinTotal: 12 },
  ...{ achievements: [{ key: 'a' }], ach: [{ key: 'a' }], achShow: { a: true } },
  ...{ achTimePublic: false, postCount: 3, mutualCount: 2, flowers: 6, flowerReceived: 8 },
  ...{ flowerLog: [], flowerTasks: [], flowerXpStep: 1, flowerXpReward: 1, featuredMin: 1 },
  ...{ featuredXp: 1, flowerSent: 1, lettersSent: 1, letterReplies: 1, mineHardWinsV2: 1 },
  followNotices: [{ uid: 'u2', name: '', avatar: 0, photo: '', ts: 1 }],
  ...{ birthday: { m: 1 }, birthdaySelf: { m: 1 }, birthdayLocked: true, birthdayToday: true },
  ...{ birthdayAge: 24, security: { score: 60, level: '一般', violations: 1, banned: false } },
  ...{ securityScore: 60, securityLevel: '一般', lowScore: true, securityEmail: 'a@b.c' },
  ...{ securityEmailAt: 1, reportStats: { total: 1, success: 1, pending: 0 }, safetyNotice: '停' },
  myReports: [{ target: '1' } as NonNullable<Me['myReports']>[number]],
  ...{ banned: true, muted: true, muteUntil: NOW + 1, postBlocked: true, postBlockUntil: NOW + 1 },
  ...{ msgBlocked: true, msgBlockUntil: NOW + 1, followBlocked: true, messageBlocked: true },
  ...{ riskControl: { caseId: 'k' }, riskReview: { caseId: 'k' }, riskDevice: { caseId: 'k' } },
  ...{ minorMode: true, minorForced: true, riskNoticeKey: 'c:k', blocked: ['u3'], favs: ['p1'] },
  ...{ following: ['u2'], followers: ['u2'], posts: [], follow: true, followsMe: true },
  ...{ mutual: true, deleted: true, bot: true, _loading: true, _achFetching: true },
  _achFetchedAt: 1,
};

/** What the full record and the shorter reply to a sign-in make of the fields. */
const FATES = {
  'full: stays': `
    achShow achievements bgChanges bgQuota bio birthday birthdayAge birthdayLocked
    birthdaySelf birthdayToday checkinDays checkinToday checkinTotal flowerReceived flowers
    followNotices frame genderVisible inviteCode joined lastCheckin levelName levelOverride
    lowScore lv mbti mbtiShow msgBlockUntil msgBlocked muteUntil muted mutualCount official
    phoneDay postBlockUntil postBlocked postCount security securityLevel securityScore serverDay
    streak streakBest title xp xpDay xpDayKey xpLog xpWeek xpWeekKey`,
  'full: goes': `
    achTimePublic avatar avatarChanges avatarQuota banned bg bgImg code followBlocked gender
    lvShow messageBlocked myReports name nameChanges nameColor nameQuota officialCert photo
    reportStats riskControl riskDevice riskReview safetyNotice securityEmail securityEmailAt
    uid v vSub vType`,
  'full: from elsewhere': `
    _achFetchedAt _achFetching _loading ach blocked bot deleted favs featuredMin featuredXp
    flowerLog flowerSent flowerTasks flowerXpReward flowerXpStep follow followers following
    followsMe frameId inviteCodeUsed letterReplies lettersSent level levelBg levelColor
    mineHardWinsV2 minor minorForced minorMode mutual note pass posts riskNoticeKey
    titleName vReason`,
  'signIn: stays': `
    achShow birthday birthdayAge birthdayLocked birthdaySelf birthdayToday checkinDays
    checkinTotal flowerReceived flowers joined lastCheckin levelName lv streakBest xp`,
  'signIn: goes': `
    achTimePublic achievements avatar avatarChanges avatarQuota banned bg bgImg blocked
    checkinToday code followBlocked gender lvShow messageBlocked muteUntil muted myReports
    name nameChanges nameColor nameQuota official officialCert photo postBlockUntil
    postBlocked reportStats safetyNotice security securityEmail securityEmailAt streak uid v
    vSub vType xpDay xpWeek`,
  'signIn: emptied': `
    pass`,
};

test('every field comes from a reply or from elsewhere, and stays or goes with the next that lacks it', () => {
  const fates: Record<string, string[]> = {};
  const names = Object.keys(FULL) as (keyof Me)[];
  for (const kind of ['full', 'signIn'] as const) {
    const taken = accountAfter(kind, FULL, blankMe(), NOW);
    const next = { ...FULL, ...accountAfter(kind, {}, FULL, NOW) };
    for (const name of names) {
      const isTaken = JSON.stringify(taken[name]) === JSON.stringify(FULL[name]);
      const stays = JSON.stringify(next[name]) === JSON.stringify(FULL[name]);
      const end = isTaken ? (stays ? 'stays' : 'goes') : stays ? 'from elsewhere' : 'emptied';
      const fate = `${kind}: ${end}`;
      fates[fate] = [...(fates[fate] ?? []), name];
    }
  }
  // The reply to a sign-in says nothing of all others.
  delete fates['signIn: from elsewhere'];
  const expected = Object.entries(FATES).map(([fate, fields]) => [
    fate,
    fields.trim().split(/\s+/),
  ]);
  for (const fields of Object.values(fates)) fields.sort();
  expect(fates).toEqual(Object.fromEntries(expected));
});
