import type { Birthday, User } from './person';
import type { MyReport } from './report';
import type { RiskCase } from './security';

export interface FollowNotice {
  uid: string;
  name: string;
  avatar: number;
  photo: string;
  ts: number;
}

export interface XpLogEntry {
  type?: string;
  label?: string;
  days?: number;
  ts: number;
  amount: number;
  before?: number;
  after?: number;
}

export interface FlowerLogEntry {
  reason: string;
  ts: number;
  delta: number;
  /** Flowers received: they count as honour and do not change the balance. */
  honor: boolean;
}

/** What a member can do for flowers. */
export interface FlowerTask {
  key: string;
  label: string;
  desc: string;
  reward: number;
  /** Today's condition is met. */
  done: boolean;
  claimed: boolean;
  /** Whether the flowers come without being claimed. */
  auto: boolean;
}

/** What the flower page knows besides the account. Others may have begun it with the balance alone. */
export interface FlowerWallet {
  flowers: number;
  tasks?: FlowerTask[];
  /** Set until the server has said which of them are done by now. */
  isOld?: true;
  /** How many flowers each friend was given today. */
  giftToday?: Record<string, number>;
  xpStep?: number;
  xpReward?: number;
  featuredMin?: number;
  featuredXp?: number;
}

/** Whom the member has brought here, and who brought them. */
export interface Invitation {
  /** The code that the member invites with. */
  code: string;
  inviteCodeUsed: string;
  bound: { inviterName: string; status: string } | null;
  used: number;
  records: Invited[];
}

export interface Invited {
  inviteeName: string;
  inviteePhoto: string;
  inviteeLevel: number;
  inviteeLevelName: string;
  status: string;
}

/** The signed-in account. It has no `uid` while nobody is signed in. */
export interface Me extends User {
  name: string;
  code: string;
  /** Digest of the password of the local demonstration account; always empty with a server. */
  pass: string;
  bio: string;
  photo: string;
  avatar: number;
  v: boolean;

  lastCheckin?: string;
  checkinDays?: string[];
  checkinToday?: boolean;
  checkinTotal?: number;
  xpDay?: number;
  xpWeek?: number;
  xpDayKey?: string;
  xpWeekKey?: string;
  xpLog?: XpLogEntry[];
  /** The server's key of today, such as 2026-1-5. */
  serverDay?: string;
  /** Which day it was by this phone's clock when the server named its own. */
  phoneDay?: string;

  flowers?: number;
  flowerLog?: FlowerLogEntry[];
  flowerTasks?: FlowerTask[];
  flowerXpStep?: number;
  flowerXpReward?: number;
  featuredMin?: number;
  featuredXp?: number;

  nameChanges?: number;
  nameQuota?: number;
  avatarChanges?: number;
  avatarQuota?: number;
  bgChanges?: number;
  bgQuota?: number;
  inviteCode?: string;
  /** The code of the member who brought this one here. */
  inviteCodeUsed?: string;

  birthdaySelf?: Birthday;
  birthdayLocked?: boolean;
  birthdayAge?: number;

  securityEmail?: string;
  securityEmailAt?: number;
  reportStats?: { total: number; success: number; pending: number };
  myReports?: MyReport[];
  riskDevice?: RiskCase | null;
  /** The risk case that was last announced, so that each is announced once. */
  riskNoticeKey?: string;

  following?: string[];
  followers?: string[];
  followNotices?: FollowNotice[];
  blocked?: string[];
  /** Favourite posts, newest first; they live on this device only. */
  favs?: string[];
}
