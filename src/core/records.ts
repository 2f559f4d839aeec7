/**
 * The records that the stored document, the screens and the server's replies share. Each kind has
 * one reader (`read-*.ts`) that makes it from outside data; past that reader nobody checks again.
 * Times are milliseconds since the epoch. A missing optional field means "not known". Maps whose keys
 * are ids of members, chats or mails are made with `idMap`.
 */
import type { Me } from './records/account';
import type { Chat } from './records/chat';
import type { Mail } from './records/mail';
import type { User } from './records/person';
import type { Post } from './records/post';
import type { Report } from './records/report';
import type { SecurityStats } from './records/security';

export type * from './records/account';
export type * from './records/birthday-zone';
export type * from './records/chat';
export type * from './records/mail';
export type * from './records/person';
export type * from './records/post';
export type * from './records/report';
export type * from './records/security';

/** Preferences and markers of this device. Keys of other owners pass through untouched. */
export interface Settings {
  simulate?: boolean;
  notify?: boolean;
  msgSound?: string;
  tutorialDone?: boolean;
  /** The account waits here for its next sign-in, and nobody sees it until then. */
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
