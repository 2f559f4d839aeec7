/*
 * Turns what the server sends, typed as unknown, into the records that the letter pages draw.
 * `readReceived` and `readSent` refuse whatever is no record and share `readLetter` for the common
 * fields, while `lettersOf` runs one of them over a list. Nothing here asks the server or touches
 * the state.
 */
import { type Fields, flag, isRecord, listOf, number, record, text } from '../../../core/base/read';
import { nameOf, time } from '../../../core/readers/read-fields';

export interface Reply {
  id: string;
  uid: string;
  name: string;
  avatar: number;
  photo: string;
  ts: number;
  text: string;
  deleted: boolean;
}

interface Letter {
  id: string;
  text: string;
  ts: number;
  /** Whether the operators have deleted it. */
  deleted: boolean;
}

export interface ReceivedLetter extends Letter {
  unread: boolean;
  /**
   * Can be true while `reply` is null: `postReply` sets it by itself when the server says the
   * letter was answered before.
   */
  replied: boolean;
  /** What the member has answered. */
  reply: Reply | null;
}

export interface SentLetter extends Letter {
  /**
   * One flag for the whole letter; it does not tell which of the replies is new.
   */
  replyUnread: boolean;
  replies: Reply[];
}

/** What the operators have taken from the account. */
export interface Restriction {
  /** Whether it is known yet what was taken. */
  checked: boolean;
  /**
   * Where this is set, `loadLettersLegacy` does not ask for the lists at all.
   */
  allBlocked: boolean;
  sendBlocked: boolean;
  replyBlocked: boolean;
  message: string;
}

export interface Unread {
  inbox: number;
  replies: number;
  total: number;
}

/**
 * Also called with null where the server said nothing. Nothing counts as blocked then, and
 * `checked` is true all the same.
 */
export function readRestriction(sent: unknown): Restriction {
  const { allBlocked, sendBlocked, replyBlocked, message } = record(sent);
  return {
    checked: true,
    allBlocked: flag(allBlocked),
    sendBlocked: flag(sendBlocked),
    replyBlocked: flag(replyBlocked),
    message: text(message),
  };
}

/**
 * Null stands for "no reply", which is how `readReceived` passes it on. The avatar becomes a whole
 * number from 0 up: 2.7 gives 2, and -1 gives 0.
 */
function readReply(sent: unknown): Reply | null {
  if (!isRecord(sent)) return null;
  return {
    id: text(sent.id),
    uid: text(sent.uid),
    name: nameOf(sent.name),
    avatar: Math.max(0, Math.floor(number(sent.avatar))),
    photo: text(sent.photo),
    ts: time(sent.ts),
    text: text(sent.text),
    deleted: flag(sent.deleted),
  };
}

function readLetter(sent: Fields): Letter {
  return {
    id: text(sent.id),
    text: text(sent.text),
    ts: time(sent.ts),
    deleted: flag(sent.deleted),
  };
}

export function readReceived(sent: unknown): ReceivedLetter | null {
  if (!isRecord(sent)) return null;
  return {
    ...readLetter(sent),
    unread: flag(sent.unread),
    replied: flag(sent.replied),
    reply: readReply(sent.reply),
  };
}

export function readSent(sent: unknown): SentLetter | null {
  if (!isRecord(sent)) return null;
  return {
    ...readLetter(sent),
    replyUnread: flag(sent.replyUnread),
    replies: listOf(sent.replies, readReply),
  };
}

/** Some servers call the list by another name. */
export function lettersOf<T>({ letters, list }: Fields, read: (sent: unknown) => T | null): T[] {
  // An empty `letters` array still wins over `list`; the other name counts only where `letters` is
  // no array.
  return listOf(Array.isArray(letters) ? letters : list, read);
}

/** A count of the server; the given one when it names none. */
export function countOf(sent: unknown, otherwise = 0): number {
  // Cut to a whole number and never below zero: -3 gives 0, 2.9 gives 2. `loadInbox` and
  // `loadMine` pass the unread letters they counted themselves as the fallback.
  return Math.max(0, Math.floor(number(sent, otherwise)));
}
