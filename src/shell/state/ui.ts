import { G } from '../../core/base/app';
import { idMap } from '../../core/base/id-map';
import type { LikeGuard } from '../../core/document/merge-posts';
import type {
  BirthdayZone,
  FlowerWallet,
  Invitation,
  JoinRequest,
  Mail,
  Post,
  SecurityStats,
  User,
} from '../../core/records';
import { type CommentPicture, type Compose, emptyCompose, type PickedSticker } from './compose';
import type { Tab, View } from './views';

/** The page that `goBack` returns to. */
export interface NavEntry {
  view: View;
  tab: Tab;
  chatId: string | null;
  postId: string | null;
  profileUid: string | null;
  postsUid?: string | undefined;
}

interface ReplyTarget {
  ts: number;
  uid: string;
  name: string;
}

/** The server's record of the newest version. */
export interface VersionInfo {
  version: string;
  force: boolean;
  notes: string;
  size: number | string | null;
  url: string;
  versionCode: number;
}

export interface FoundGroup {
  id: string;
  name: string;
  code: string;
  members: number;
}

export type NotifyPermission = 'na' | 'granted' | 'denied' | 'pending';

/**
 * What the screens show right now. Never stored: a restart begins with the values of `newUi`. A
 * field that may be missing has no owner at work yet. `null` in a list means "not loaded", which the
 * pages tell apart from an empty list.
 */
export interface Ui {
  // Navigation and painting
  view: View;
  tab: Tab;
  stack: NavEntry[];
  chatId: string | null;
  postId: string | null;
  /** "me" for the signed-in account. */
  profileUid: string | null;
  /** Browsing without an account. */
  guest: boolean;
  /** How far each page was scrolled, by its `pageKey`. */
  scrollMemo?: Record<string, number>;
  topicScroll?: number;
  lastInputAt?: number;
  lastScrollAt?: number;
  peerLowNoticed?: Record<string, true>;
  minorNoticeSeen?: Record<string, true>;

  // Sync, network, updates
  mails: Mail[] | null;
  mailUnreadSeen?: number;
  topics?: string[];
  netBusy: number;
  netTimer: number | null;
  netWatchdog: number | null;
  lastNetToastAt?: number;
  forceUpdate: boolean;
  forceVersion: string;
  updateInfo: VersionInfo | null;
  updatePromptedVersion: string;
  updateCheckedAt?: number;
  updateChecking?: boolean;
  readonly minFeatureVersion: string;
  announceShown?: boolean;
  accountNoticeKey?: string;
  authNotice?: string;

  // Accounts
  authMode: 'register' | 'login';
  draftName: string;
  draftPass: string;
  draftAccount: string;
  draftAvatar: number;
  freshAccount?: boolean;
  regBusy?: boolean;
  regBusyAt?: number;
  logging?: boolean;
  tutStep: number;
  rulesTab: string;
  vType: string;
  vSub?: string;
  securityStats?: SecurityStats | null;
  perm: NotifyPermission | null;
  notifyDiag?: Readonly<Record<string, unknown>> | null;

  // Posts
  compose: Compose;
  composeRange?: Range | null;
  topic: string;
  postsOlder?: Post[];
  postsHasMore?: boolean;
  postsLoadingMore?: boolean;
  likeGuard?: LikeGuard;
  replyTo: ReplyTarget | null;
  commentImg?: CommentPicture | null;
  commentImgs?: CommentPicture[];
  commentStickers: PickedSticker[];
  /** Which sending the pictures go up for. */
  commentUploading?: number | false;
  /** The post for which pictures and stickers were chosen. */
  picksFor?: string | null;
  /** So many comments are on their way: each post may have one. */
  commentSending: number;
  /**
   * By post, what the last comment said that got no answer, and the id under which it was sent. Until the app
   * ends, the pictures and stickers that went with it are in the bar.
   */
  commentLost: Record<string, { words: string; cid: string; hasPicks?: boolean }>;
  myPosts?: Post[] | null;
  myPostsLoading?: boolean;
  myPostsUid?: string;
  postsUid?: string | undefined;
  posterData?: string;
  posterKind?: 'invite' | 'score' | 'app';

  // Messaging
  search: string;
  chatShow?: Record<string, number>;
  readChatAt?: Record<string, number>;
  notifiedMsg?: Record<string, number>;
  groupRequests: JoinRequest[] | null;
  mailOpenId: string | null;

  // Media
  audioKey?: string;
  thanksMuted: boolean;

  // Profiles
  following: string[] | null;
  followers: string[] | null;
  mutual?: string[];
  mutualCount?: number;
  /** What the member last chose on this phone, by uid. Lists that come late do not know of it. */
  followOverride: Record<string, boolean>;
  mutualOverride: Record<string, boolean>;
  followMode: 'following' | 'followers';
  friendQuery: string;
  searchResult: { users: User[]; groups: FoundGroup[] } | null;
  searched: boolean;
  groupName?: string;
  groupPick: string[];
  invite?: Invitation;
  inviteLoadedAt?: number;
  flowerData?: FlowerWallet;
  birthdayZone: {
    /** The last good reply. */
    data: BirthdayZone | null;
    loading: boolean;
    error: string;
    /** Whose wish form is open. */
    openTo: string;
  };
  thanksStep: number;
  profileLowDismissed?: Record<string, true>;

  // Safety
  adminAuthed: boolean;
  adminTab: string;
  adminLoading: boolean;
  adminError: string;
  adminRetried: boolean;
  adminRefreshBusy?: boolean;
  /** Kept in memory only. */
  adminPass?: string;
  adminMsg: {
    mode: 'mail' | 'dm';
    category: string;
    scope: 'all' | 'one';
    target: string;
    subject: string;
    text: string;
    sending: boolean;
  };
  minorZoneSeq?: number;

  // Actions in flight
  achSaveQueue?: Promise<unknown>;
  posterBusy?: boolean;

  // Hut
  zhiri?: { entering?: boolean };
}

export function newUi(): Ui {
  return {
    view: 'auth',
    tab: 'messages',
    stack: [],
    chatId: null,
    postId: null,
    profileUid: 'me',
    guest: false,

    mails: null,
    netBusy: 0,
    netTimer: null,
    netWatchdog: null,
    forceUpdate: false,
    forceVersion: '',
    updateInfo: null,
    updatePromptedVersion: '',
    minFeatureVersion: '1.1.01',

    authMode: 'register',
    draftName: '',
    draftPass: '',
    draftAccount: '',
    draftAvatar: 0,
    tutStep: 0,
    rulesTab: 'terms',
    vType: 'blue',
    perm: null,

    compose: emptyCompose(),
    topic: '全部',
    replyTo: null,
    commentStickers: [],
    commentSending: 0,
    commentLost: idMap(),

    search: '',
    groupRequests: null,
    mailOpenId: null,

    thanksMuted: false,

    following: null,
    followers: null,
    followOverride: idMap(),
    mutualOverride: idMap(),
    followMode: 'following',
    friendQuery: '',
    searchResult: null,
    searched: false,
    groupPick: [],
    birthdayZone: { data: null, loading: false, error: '', openTo: '' },
    thanksStep: 0,

    adminAuthed: false,
    adminTab: 'reports',
    adminCache: null,
    adminLoading: false,
    adminError: '',
    adminRetried: false,
    adminMsg: {
      mode: 'mail',
      category: '活动公告',
      scope: 'all',
      target: '',
      subject: '',
      text: '',
      sending: false,
    },
    minorZone: {
      reports: [],
      contents: [],
      users: [],
      appeals: [],
      loaded: false,
      loading: false,
      error: '',
    },
  };
}

/** The one record of screen state. After changing a field that a page shows, call `render`. */
export const ui: Ui = newUi();

/** Changes several fields at once. Only those that exist: a misspelt one does not compile. */
export function change(fields: Partial<Ui>): void {
  Object.assign(ui, fields);
}

declare module '../../core/base/app' {
  interface App {
    ui?: Ui;
  }
}
G.ui = ui;
