/**
 * The records that the stored document, the screens and the server's replies share. Each kind has
 * one reader (`read-*.ts`) that makes it from outside data; past that reader nobody checks again.
 * Times are milliseconds since the epoch. A missing optional field means "not known". Maps whose keys
 * are ids of members, chats or mails are made with `idMap`.
 */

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

/** A restriction in force, such as a mute. */
export interface Restriction {
  /** "mute", "riskControl", "riskReview", or the feature that is restricted. */
  key: string;
  label: string;
  title: string;
  /** 0 without an end. */
  until: number;
  permanent: boolean;
  source: string;
  /** With source "score": the score below which it applies. */
  threshold: number;
}

export type AppealKind = 'risk' | 'mute' | 'restrict';

/** What the current penalty of one kind still allows. */
export interface AppealAllowance {
  remaining: number;
  pending: boolean;
  lastResult: string;
}

/** The penalties in force and what they still allow, asked for when a member wants to appeal. */
export interface AppealState {
  riskControl?: RiskCase | null;
  riskReview?: RiskCase | null;
  muted?: boolean;
  mutedUntil?: number;
  restrictions?: Restriction[];
  /** The same, for choosing what to appeal. */
  restrictItems?: Restriction[];
  appeals?: Security['appeals'];
}

export interface ScorePart {
  key: string;
  label: string;
  value: number;
  detail: string;
}

export interface ScoreChange {
  title: string;
  value: number;
  detail: string;
  ts: number;
  by: string;
}

export interface Punishment {
  labels: string[];
  title: string;
  note: string;
  ts: number;
  source: string;
}

/** The account's standing, as the server computes it. */
export interface Security {
  score: number;
  level: string;
  violations: number;
  banned: boolean;
  muted?: boolean;
  riskControl?: RiskCase | null;
  riskReview?: RiskCase | null;
  riskDevice?: RiskCase | null;
  breakdown?: ScorePart[];
  restrictions?: Restriction[];
  appeals?: Partial<Record<AppealKind, AppealAllowance>>;
  history?: ScoreChange[];
  punishments?: Punishment[];
  scoreCap?: number;
  scoreBeforeCap?: number;
  inactivityDays?: number;
  inactivityPenalty?: boolean;
  emailPenalty?: boolean;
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
  /** The same for the achievements, and when they last came. */
  _achFetching?: boolean;
  _achFetchedAt?: number;
}

export interface RiskCase {
  id?: string;
  caseId?: string;
  mode?: string;
  active?: boolean;
  at?: number;
}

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

/** Somebody whose birthday is today. */
export interface BirthdayPerson extends Person {
  /** Empty when they keep the date to themselves. */
  birthdayText: string;
  wishCount: number;
  /** The account has sent its wish already. */
  wished: boolean;
}

export interface ReceivedWish extends Person {
  id: string;
  text: string;
  ts: number;
}

export interface Capsule {
  saved: boolean;
  canOpen: boolean;
  /** Empty while it is sealed. */
  text: string;
  createdAt: number;
  openAt: number;
  daysLeft: number;
}

/** The shared place of those whose birthday is today. */
export interface BirthdayZone {
  /** The server's key of the day. */
  today: string;
  serverTime: number;
  /** It is the account's own birthday. */
  isMine: boolean;
  birthdayText: string;
  birthdays: BirthdayPerson[];
  wishesReceived: ReceivedWish[];
  wishesSent: { toName: string; text: string; ts: number }[];
  wishCount: number;
  capsule: Capsule;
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
  /** The flowers come by themselves. */
  auto: boolean;
}

/** What the flower page knows besides the account. Others may have begun it with the balance alone. */
export interface FlowerWallet {
  flowers: number;
  tasks?: FlowerTask[];
  /** Given today, by friend. */
  giftToday?: Record<string, number>;
  xpStep?: number;
  xpReward?: number;
  featuredMin?: number;
  featuredXp?: number;
}

/** Whom the member has brought here, and who brought them. */
export interface Invitation {
  /** The member's own. */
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

/** Two colours that stand for a picture in the demonstration data. */
type ColourPair = [string, string] | { a?: string; b?: string };
export type MediaEntry = string | ColourPair;

/** A motion photo: the still stands in `media`, the clip here. */
export interface LiveEntry {
  image: string;
  src?: string;
  video: string;
  duration: number;
  width: number;
  height: number;
}

export interface Comment extends Author {
  cid?: string;
  name: string;
  text: string;
  /** Also identifies the comment: replies, deletion and reports name it. */
  ts: number;
  image?: string;
  images?: string[];
  replyTo?: number;
  replyUid?: string;
  replyName?: string;
  /** The server has not answered yet. */
  local?: boolean;
}

export interface Post extends Author {
  id: string;
  clientId?: string;
  uid: string;
  realUid?: string;
  name: string;
  avatar: number;
  photo: string;
  ts: number;
  birthdayToday?: boolean;

  anon?: boolean;
  visibility?: string;
  text: string;
  html?: string;
  tags: string[];
  media: MediaEntry[];
  live?: LiveEntry[];
  video?: string;
  videoDuration?: number;
  videoWidth?: number;
  videoHeight?: number;
  audio?: string;
  audioDuration?: number;
  audioTitle?: string;

  likes: number;
  liked: boolean;
  likedBy?: string[];
  likeUsers?: Person[];
  likeUnread?: number;
  flowers?: number;
  flowerUsers?: { name: string; amount: number }[];
  floweredByMe?: boolean;
  tippedByMe?: boolean;
  flowered?: unknown;
  flowerBy?: unknown;
  myFlower?: unknown;
  comments: Comment[];

  reviewStatus?: string;
  pendingReview?: boolean;
  riskReviewPending?: boolean;
  featured?: boolean;
  deleted?: boolean;
  xpReviewed?: boolean;
  xpPending?: boolean;
  xpAwarded?: number;
  xpApproved?: boolean;

  /** The card plays its entrance once. */
  fresh?: boolean;
  /** The server's lists do not hold this copy yet, so no merge may drop it. */
  pending?: boolean;
  sending?: boolean;
  sendError?: string;
  sendFailed?: boolean;
  sendProgress?: number;
  sendLoaded?: number;
  sendTotal?: number;
  sendSpeed?: number;
  sendStage?: string;
  sendLabel?: string;
  sendStartedAt?: number;
  sendEta?: number;
}

export interface Message {
  id: string;
  clientId: string;
  /** "me", "sys" for a system line, "unknown", or the sender's uid. */
  uid: string;
  mine?: boolean;
  name: string;
  avatar: number;
  photo: string;
  text: string;
  image: string;
  sticker: string;
  animated: boolean;
  video: string;
  duration: number;
  audio: string;
  audioDuration: number;
  ts: number;

  /** Appended here, not yet confirmed by the server. */
  local?: boolean;
  failed?: boolean;
  uploading?: boolean;
  sentAt?: number;
}

export interface JoinRequest {
  uid: string;
  name: string;
  avatar: number;
  photo: string;
  code: string;
  note: string;
  mutual: boolean;
}

export interface Chat {
  id: string;
  type: 'direct' | 'group';
  name: string;
  avatar: string;
  peer: string;
  peerAvatar: number;
  peerPhoto: string;
  peerCode: string;
  peerV: boolean;
  peerMinor: boolean;
  peerMinorForced: boolean;
  peerSecurityScore?: number;
  peerBanned?: boolean;
  official: boolean;
  pinned: boolean;
  muted: boolean;
  unread: number;
  deleted: boolean;
  dissolved: boolean;

  owner: string;
  createdBy: string;
  createdByName?: string;
  ownerName: string;
  code: string;
  notice: string;
  members: number;
  memberIds?: string[];
  membersList?: string[];
  requests?: JoinRequest[];
  requestCount: number;

  /** Direct chats with a server: both follow each other; -1 free, 1 one message left, 0 spent. */
  mutual?: boolean;
  dmLimit?: number;

  updatedAt: number;
  messages: Message[];
  historyPending: boolean;
  historyPendingAt: number;
  historyLoaded: boolean;
}

export interface MailAward {
  type?: string;
  flowers: number;
  xp: number;
  content: string;
  claimed: boolean;
}

export interface Mail {
  id: string;
  kind: string;
  title: string;
  body: string;
  category?: string;
  ts: number;
  read: boolean;
  postId?: string;
  comp?: MailAward;
}

/** A report as the server lists it to the member who sent it. */
export interface MyReport {
  typeLabel: string;
  target: string;
  content: string;
  reason: string;
  ts: number;
  /** "done" once it was handled. */
  status: string;
  /** What followed; "ignore" when nothing had to. */
  act: string;
}

export interface Report extends MyReport {
  id: string;
  type: string;
  targetId: string;
  /** The reported account. */
  targetUid: string;
  /** The author of the reported content. */
  uid: string;
  detail: string;
  byName: string;
  byUid: string;
  doneTs?: number;
  /** Requests for a verification mark are kept as reports too. */
  vType?: string;
  vSub?: string;
}

export interface SecurityStats {
  registerBlocks: number;
  contentBlocks: number;
  waterArmyBans: number;
  reports: number;
  handled: number;
  pendingReview: number;
}

/** Preferences and markers of this device. Keys of other owners pass through untouched. */
export interface Settings {
  simulate?: boolean;
  notify?: boolean;
  msgSound?: string;
  tutorialDone?: boolean;
  /** The demonstration's account waits here for its next sign-in. */
  signedOut?: boolean;
  uiTheme?: string;
  themeMigratedSV?: boolean;
  sound?: boolean;
  audioBg?: boolean;
  communityReadAt?: number;
  mailReadIds?: Record<string, 1>;
  announceSeen?: string;
  updateSeenVersion?: string;
  updateSkippedVersion?: string;
  updateDownloadedVersion?: string;
  updateDownloadedAt?: number;
  forceVersion?: string;
  achSeen?: string[];
  achSeenInit?: boolean;
  /** The member's own choice for a chat, which the server's list does not know. */
  chatChoices?: Record<string, { pinned?: boolean; muted?: boolean }>;
  [other: string]: unknown;
}

/** The one stored document, kept under "qnl.v2". */
export interface StoredDocument {
  version: 2;
  me: Me;
  settings: Settings;
  users: Record<string, User>;
  friends: string[];
  following: string[];
  followers: string[];
  strangerMsg: Record<string, true>;
  mail: Mail[];
  chats: Chat[];
  posts: Post[];
  reports: Report[];
  feedback: { text: string; ts: number }[];
  support: { ts: number; method: string }[];

  blocked?: string[];
  quizInvite?: string;
  quizInviteDay?: string;
  quizInviteAutoOpen?: boolean;
  quizAutoOpen?: boolean;
  securityStats?: SecurityStats;
  securityStatsSig?: string;
  inviteFrom?: string;
}
