import type { Post } from './post';
import type { RiskCase, Security } from './security';

export type VerifyType = 'blue' | 'yellow';

export interface Frame {
  id: string;
  name: string;
  style: string;
  resource: string;
}

export interface Title {
  key: string;
  name: string;
  resource?: string;
}

/**
 * An achievement of a member. `achOf` gives complete records for the app's own catalogue; the
 * server's entries hold what it chose to send, also for achievements that this version does not know.
 */
export interface Achievement {
  key: string;
  name?: string;
  mark?: string;
  desc?: string;
  color?: string;
  target?: number;
  /** Progress, never above `target`. */
  now?: number;
  got?: boolean;
  hidden?: boolean;
  limited?: boolean;
  /** How many members can ever hold it; 0 when it is not limited. */
  limit?: number;
  limitedLeft?: number;
  holders?: number;
  quality?: string;
  qualityLabel?: string;
  /** The holder's place among all holders; 0 when it is not known. */
  ordinal?: number;
  unlockedAt?: number;
  /** The owner keeps the time to themselves. */
  timeHidden?: boolean;
  /** Shown on the profile. */
  on?: boolean;
}

export interface Birthday {
  filled?: boolean;
  today?: boolean;
  locked?: boolean;
  /** False when month and day are hidden from others. */
  show?: boolean;
  /** "lunar"; anything else is solar. */
  calendar?: string;
  y?: number;
  m?: number;
  d?: number;
  age?: number;
  text?: string;
}

/** What drawing a person needs: avatar, ring, badges, title. Any snapshot of an author will do. */
export interface Person {
  uid?: string;
  name?: string;
  /** Index into the built-in avatar colours, used without a photo. */
  avatar?: number;
  photo?: string;
  code?: string;
  official?: boolean;
  v?: boolean;
  vType?: string;
  vSub?: string;
  xp?: number;
  lv?: number;
  level?: number;
  frame?: Frame | string | null;
  frameId?: string;
  title?: Title | string | null;
  titleName?: string;
  minorMode?: boolean;
  minor?: boolean;
}

/** The author as they were when they wrote: posts and comments keep this copy. */
export interface Author extends Person {
  levelName?: string;
  levelColor?: string;
  levelBg?: string;
  nameColor?: string;
}

/** Another member, as far as this device knows them: an entry of `users`. */
export interface User extends Author {
  bio?: string;
  note?: string;
  joined?: number;
  bg?: number;
  bgImg?: string;
  gender?: string;
  genderVisible?: boolean;
  officialCert?: boolean;
  vReason?: string;
  levelOverride?: number;
  lvShow?: string;
  streak?: number;
  streakBest?: number;
  postCount?: number;
  mutualCount?: number;
  flowerReceived?: number;
  flowerSent?: number;
  lettersSent?: number;
  letterReplies?: number;
  mineHardWinsV2?: number;
  birthday?: Birthday | null;
  birthdayToday?: boolean;
  achTimePublic?: boolean;
  /** The few that the member shows on the profile. */
  ach?: Achievement[];
  achievements?: Achievement[];
  achShow?: Record<string, boolean>;
  posts?: Post[];

  /** The signed-in account follows this member; this member follows the account; both. */
  follow?: boolean;
  followsMe?: boolean;
  mutual?: boolean;

  security?: Security;
  securityScore?: number;
  securityLevel?: string;
  lowScore?: boolean;
  safetyNotice?: string;
  banned?: boolean;
  muted?: boolean;
  muteUntil?: number;
  postBlocked?: boolean;
  postBlockUntil?: number;
  msgBlocked?: boolean;
  msgBlockUntil?: number;
  followBlocked?: boolean;
  messageBlocked?: boolean;
  minorForced?: boolean;
  riskControl?: RiskCase | null;
  riskReview?: RiskCase | null;
  /** The account was closed; only its code is left. */
  deleted?: boolean;
  bot?: boolean;
  mbti?: string;
  mbtiShow?: boolean;

  /** A profile request for this member is running. */
  _loading?: boolean;
  /** A request for the achievements is running, and when they last came. */
  _achFetching?: boolean;
  _achFetchedAt?: number;
}
