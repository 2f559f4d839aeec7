import { isRecord, record } from '../base/read';
import { styleAddress } from '../base/safe';
import type { Birthday, User } from '../records';
import { readAchievement } from './read-achievement';
import {
  countField,
  type FieldReaders,
  fill,
  flagField,
  listField,
  mapField,
  numberField,
  textField,
  timeField,
} from './read-fields';
import { AUTHOR } from './read-person';
import { readPost } from './read-post';
import { readRiskCase, readSecurity } from './read-security';

const BIRTHDAY: FieldReaders<Birthday> = {
  filled: flagField,
  today: flagField,
  locked: flagField,
  show: flagField,
  calendar: textField,
  y: numberField,
  m: numberField,
  d: numberField,
  age: numberField,
  text: textField,
};

export function readBirthday(value: unknown): Birthday | null {
  if (typeof value === 'string' && value) return { text: value };
  return isRecord(value) ? fill<Birthday>({}, value, BIRTHDAY) : null;
}

export const USER: FieldReaders<User> = {
  ...AUTHOR,
  bio: textField,
  note: textField,
  joined: timeField,
  bg: countField,
  bgImg: (value) => styleAddress(value),
  gender: textField,
  // Only a clear yes shows the gender to others.
  genderVisible: (value) => value === true,
  officialCert: flagField,
  vReason: textField,
  levelOverride: numberField,
  lvShow: (value) => (value === 'name' ? 'name' : 'lv'),
  streak: countField,
  streakBest: countField,
  postCount: countField,
  mutualCount: countField,
  flowerReceived: countField,
  flowerSent: countField,
  lettersSent: countField,
  letterReplies: countField,
  mineHardWinsV2: countField,
  birthday: readBirthday,
  birthdayToday: flagField,
  achTimePublic: (value) => value !== false,
  ach: listField(readAchievement),
  achievements: listField(readAchievement),
  achShow: mapField((shown) => flagField(shown) ?? null),
  posts: listField(readPost),
  follow: flagField,
  followsMe: flagField,
  mutual: flagField,
  security: (value) => readSecurity(value) ?? undefined,
  securityScore: numberField,
  securityLevel: textField,
  lowScore: (value) => value === true,
  safetyNotice: textField,
  banned: flagField,
  muted: flagField,
  muteUntil: timeField,
  postBlocked: flagField,
  postBlockUntil: timeField,
  msgBlocked: flagField,
  msgBlockUntil: timeField,
  followBlocked: flagField,
  messageBlocked: flagField,
  minorForced: flagField,
  riskControl: readRiskCase,
  riskReview: readRiskCase,
  deleted: flagField,
  bot: flagField,
  mbti: textField,
  mbtiShow: flagField,
  // These mark requests, which end with the run that sent them.
  _loading: () => undefined,
  _achFetching: () => undefined,
  _achFetchedAt: timeField,
};

/** What was sent of a member and nothing else, to be laid over what is known already. */
export function readUser(value: unknown): User | null {
  return isRecord(value) ? fill<User>({}, value, USER) : null;
}

/** The members of a list, which some replies wrap in a record. */
export function readUsers(value: unknown): User[] {
  return listField(readUser)(value) ?? listField(readUser)(record(value).list) ?? [];
}

/**
 * The reply to a profile request. It is complete: what the server no longer sends must not outlive
 * it in the stored copy, so those fields come back empty.
 */
export function readProfile(value: unknown): User | null {
  const sent = readUser(value);
  return sent?.uid ? { ...emptyProfile(), ...sent } : null;
}

/** A profile may leave these out; what is stored of them then stays. */
type Lasting =
  | ('level' | 'levelName' | 'levelColor' | 'levelBg')
  | ('frame' | 'frameId' | 'title' | 'titleName' | 'achShow' | 'mbti' | 'mbtiShow')
  | ('flowerSent' | 'lettersSent' | 'letterReplies' | 'mineHardWinsV2')
  | ('security' | 'riskControl' | 'riskReview' | 'minor' | 'deleted' | 'bot')
  | ('_achFetching' | '_achFetchedAt');

function emptyProfile(): Required<Omit<User, Lasting>> {
  return {
    uid: '',
    code: '',
    name: '',
    avatar: 0,
    photo: '',
    v: false,
    vType: '',
    vSub: '',
    vReason: '',
    official: false,
    officialCert: false,
    bio: '',
    note: '',
    gender: '',
    genderVisible: false,
    joined: 0,
    bg: 0,
    bgImg: '',
    nameColor: '',
    xp: 0,
    lv: 0,
    levelOverride: 0,
    lvShow: 'lv',
    streak: 0,
    streakBest: 0,
    postCount: 0,
    mutualCount: 0,
    flowerReceived: 0,
    birthday: null,
    birthdayToday: false,
    ach: [],
    achievements: [],
    achTimePublic: true,
    posts: [],
    follow: false,
    followsMe: false,
    mutual: false,
    securityScore: 0,
    securityLevel: '',
    lowScore: false,
    safetyNotice: '',
    banned: false,
    muted: false,
    muteUntil: 0,
    postBlocked: false,
    postBlockUntil: 0,
    msgBlocked: false,
    msgBlockUntil: 0,
    followBlocked: false,
    messageBlocked: false,
    minorMode: false,
    minorForced: false,
    _loading: false,
  };
}
