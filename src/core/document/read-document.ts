/*
 * Turns a stored value into a complete document with the help of tables that name a reader for
 * each field. readDocument first checks the format, then hands an empty document, the value and
 * the main table to fillStored. Settings, the own account and users go the same way with tables of
 * their own. Two steps look beyond a single field: chats with the same id are joined, and a
 * missing xp is estimated once posts and friends have been read.
 */
import { blankMe } from '../base/blank';
import { asSent, type Fields, isRecord, text } from '../base/read';
import { ME } from '../readers/read-account';
import { readStoredChat } from '../readers/read-chat';
import {
  type FieldReaders,
  fillStored,
  flagField,
  listField,
  mapField,
  textField,
  textsField,
  time,
  timeField,
  uidsField,
} from '../readers/read-fields';
import { readMail } from '../readers/read-mail';
import { readStoredPost } from '../readers/read-post';
import { readReport } from '../readers/read-report';
import { readSecurityStats } from '../readers/read-security';
import { USER } from '../readers/read-user';
import type { Chat, Me, Settings, StoredDocument, User } from '../records';
import { expOf } from '../rules/levels';
import { mergeChatMessages } from './merge-messages';
import { emptySeed } from './seed';

/**
 * Strict about the type: 1 or 'true' gives undefined, while false is a real answer and is kept
 * apart from a missing one.
 */
const onlyFlag = (value: unknown) => (typeof value === 'boolean' ? value : undefined);
const onlyNumber = (value: unknown) => (typeof value === 'number' ? value : undefined);

/**
 * Here asSent serves as a test: the choice itself is returned, not the result of that call.
 */
export const readChatChoices = mapField((choice) =>
  isRecord(choice) && asSent(choice) ? choice : null,
);

const SETTINGS: Partial<FieldReaders<Settings>> = {
  simulate: onlyFlag,
  notify: onlyFlag,
  // An empty text becomes undefined, so it does not count as the name of a sound.
  msgSound: (value) => text(value) || undefined,
  tutorialDone: onlyFlag,
  signedOut: onlyFlag,
  uiTheme: textField,
  themeMigratedSV: onlyFlag,
  sound: onlyFlag,
  audioBg: onlyFlag,
  communityReadAt: timeField,
  mailReadIds: mapField((read) => (read ? 1 : null)),
  announceSeen: textField,
  updateSeenVersion: textField,
  updateSkippedVersion: textField,
  updateDownloadedVersion: textField,
  updateDownloadedAt: timeField,
  forceVersion: textField,
  achSeen: textsField,
  achSeenInit: onlyFlag,
  chatChoices: readChatChoices,
};

/**
 * Unlike the tables for settings, account and users, this one is not Partial, so the compiler can
 * ask for a reader when the document gains a field.
 */
const DOCUMENT: FieldReaders<StoredDocument> = {
  // The stored value is not looked at, since readDocument lets no version but the number 2
  // through.
  version: () => 2,
  me: (value) => (isRecord(value) ? readStoredMe(value) : undefined),
  settings: readSettings,
  users: mapField(readStoredUser),
  friends: uidsField,
  following: uidsField,
  followers: uidsField,
  strangerMsg: mapField((sent) => (sent ? true : null)),
  mail: listField(readMail),
  chats: readStoredChats,
  posts: listField(readStoredPost),
  reports: listField(readReport),
  feedback: listField((entry) =>
    isRecord(entry) ? { text: text(entry.text), ts: time(entry.ts) } : null,
  ),
  support: listField((entry) =>
    isRecord(entry) ? { ts: time(entry.ts), method: text(entry.method) } : null,
  ),
  blocked: uidsField,
  quizInvite: textField,
  quizInviteDay: textField,
  quizInviteAutoOpen: flagField,
  quizAutoOpen: flagField,
  securityStats: readSecurityStats,
  securityStatsSig: textField,
  inviteFrom: textField,
};

/**
 * The stored text as a document, or null when it is of another format. What is strange in it costs
 * only itself; what this version does not know stays for the one that does.
 */
export function readDocument(value: unknown): StoredDocument | null {
  // The version is compared strictly, so the text '2' is refused. Chats must be an array, even an
  // empty one; without it the whole value is refused.
  if (!isRecord(value) || value.version !== 2 || !Array.isArray(value.chats)) return null;
  const document = fillStored({ ...emptySeed(), me: blankMe() }, value, DOCUMENT);
  // This has to follow the filling, because the estimate counts posts and friends. An xp of 0 is a
  // value and stays.
  document.me.xp ??= estimate(document);
  return document;
}

function estimate({ me, posts, friends }: StoredDocument): number {
  // Own posts may carry either 'me' or the account's uid. Two of them with 3 and 4 likes, beside 5
  // friends, lead to expOf(2, 7, 5).
  const own = posts.filter((post) => post.uid === 'me' || post.uid === me.uid);
  return expOf(
    own.length,
    own.reduce((sum, post) => sum + post.likes, 0),
    friends.length,
  );
}

function readSettings(value: unknown): Settings | undefined {
  if (!isRecord(value)) return undefined;
  return fillStored<Settings>({ msgSound: 'system' }, value, SETTINGS);
}

/** Two runs of the app may have begun one chat each. */
function readStoredChats(value: unknown): Chat[] | undefined {
  // A map keeps the order of insertion, so a joined chat stands where its id first appeared.
  const chats = new Map<string, Chat>();
  for (const chat of listField(readStoredChat)(value) ?? []) {
    const known = chats.get(chat.id);
    // The later chat is passed as the listed side, so its copy of a message wins and is completed
    // from the earlier one. Apart from the messages, the fields of the first chat stay.
    if (known) known.messages = mergeChatMessages(known.messages, chat.messages);
    else chats.set(chat.id, chat);
  }
  // Tells an empty list, which gives an empty array, from a value that is no list, which gives
  // undefined.
  return Array.isArray(value) ? [...chats.values()] : undefined;
}

/**
 * The entries after the spread replace readers of the same name in ME, so their order matters.
 */
const STORED_ME: Partial<FieldReaders<Me>> = {
  ...ME,
  v: onlyFlag,
  xp: onlyNumber,
  streak: onlyNumber,
  xpDay: onlyNumber,
  xpWeek: onlyNumber,
  bg: onlyNumber,
};

function readStoredMe(value: Fields): Me {
  return fillStored(blankMe(), value, STORED_ME);
}

const STORED_USER: Partial<FieldReaders<User>> = { ...USER, v: onlyFlag, xp: onlyNumber };

/**
 * The uid is the key under which the user is stored, not a field of the record.
 */
function readStoredUser(value: unknown, uid: string): User | null {
  if (!isRecord(value)) return null;
  const official = Boolean(value.official);
  // Values to start from, before the stored fields are read. A user under the key 'official'
  // without the official flag begins with v true and xp 0; with the flag, xp begins at 1500.
  const user: User = {
    photo: '',
    v: official || uid === 'official',
    xp: official ? 1500 : 0,
  };
  return fillStored(user, value, STORED_USER);
}
