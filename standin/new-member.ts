import type { Member } from './records';
import { OFFICIAL, type World } from './world';

/** Adds a member; whatever is not given is as on the day of registration. */
export function addMember(world: World, given: Partial<Member> & Pick<Member, 'name'>): Member {
  const code = given.code ?? freeCode(world);
  const member: Member = {
    uid: world.nextId('u'),
    code,
    pass: '',
    avatar: 0,
    photo: '',
    bio: '',
    note: '',
    gender: '',
    genderVisible: false,
    official: false,
    officialCert: false,
    vType: '',
    vSub: '',
    joined: world.now(),
    xp: 0,
    levelOverride: 0,
    xpLog: [],
    checkins: [],
    streakBest: 0,
    flowers: 5,
    flowerReceived: 0,
    flowerLog: [],
    claimed: [],
    following: [OFFICIAL],
    blocked: [],
    followNotices: [],
    mails: [],
    bg: 0,
    bgImg: '',
    nameColor: '',
    lvShow: 'lv',
    frame: null,
    title: null,
    achShow: {},
    achieved: {},
    achTimePublic: true,
    mbti: '',
    mbtiShow: false,
    birthday: null,
    birthdayShow: true,
    wishes: [],
    capsule: null,
    renamed: [],
    newAvatar: [],
    newBackground: [],
    scoreLog: [],
    punishments: [],
    securityEmail: '',
    securityEmailAt: 0,
    emailPenalty: false,
    banned: false,
    muteUntil: 0,
    postBlockUntil: 0,
    msgBlockUntil: 0,
    followBlocked: false,
    messageBlocked: false,
    riskControl: null,
    riskReview: null,
    appeals: {
      risk: { used: 0, pending: false, lastResult: '' },
      mute: { used: 0, pending: false, lastResult: '' },
      restrict: { used: 0, pending: false, lastResult: '' },
    },
    minor: {
      on: false,
      pwd: '',
      forced: false,
      forcedAt: 0,
      forceReason: '',
      appealCount: 0,
      appealStatus: 'none',
    },
    inviteCode: inviteCode(code),
    invitedBy: null,
    deletionAsked: 0,
    hut: null,
    talks: [],
    games: [],
    ...given,
  };
  world.members.set(member.uid, member);
  return member;
}

function freeCode(world: World): string {
  const taken = new Set([...world.members.values()].map((one) => one.code));
  for (;;) {
    const code = String(100_000 + Math.floor(Math.random() * 900_000));
    if (!taken.has(code)) return code;
  }
}

function inviteCode(code: string): string {
  return `LX${Number(code).toString(36).toUpperCase().padStart(4, '0')}`;
}
