import { sameUid } from '../base/identity';
import { flag, listOf, number, record, text } from '../base/read';
import { readChat, type ServerChat } from '../readers/read-chat';
import type { Chat, Message } from '../records';
import { bringUpToDate } from './bring-up-to-date';
import { withChatChoices } from './chat-choices';
import {
  findCopy,
  holdsAll,
  mergeChatMessages,
  newestMessages,
  withoutDelivered,
} from './merge-messages';

/** As many as the server sends of a chat that is opened: what is older does not come back. */
const KEPT_MESSAGES = 300;

/** How long a chat that is being opened waits for its full history. */
const HISTORY_WAIT = 30_000;

/** Changes with whatever the server's list of chats can show. */
export function chatSig(list: unknown): string {
  return Array.isArray(list) ? list.map(signatureOf).join('|') : '';
}

function signatureOf(chat: unknown): string {
  const sent = record(chat);
  // All of them: one that was recalled need not be the last.
  const messages = listOf(sent.messages, record);
  return [
    text(sent.id),
    number(sent.updatedAt),
    number(sent.members),
    number(sent.requestCount),
    number(sent.unread),
    text(sent.name),
    number(sent.peerAvatar),
    text(sent.peerPhoto),
    text(sent.notice),
    flag(sent.deleted),
    flag(sent.dissolved),
    flag(sent.mutual),
    number(sent.dmLimit),
    flag(sent.peerV),
    flag(sent.peerMinor),
    flag(sent.peerBanned),
    number(sent.peerSecurityScore),
    ...messages.flatMap((one) => [text(one.text), text(one.image), number(one.ts)]),
  ].join(':');
}

/** What the member is doing with the chats right now. */
export interface Reading {
  openChat: string | null;
  /** When each chat was last read on this phone. */
  readAt: Readonly<Record<string, number>>;
}

/**
 * The chats of the server's list. Each comes with its last few messages only, which join those that
 * this phone has. Chats that the list lacks are gone; the others keep their records, so whoever holds one
 * sees what is new.
 */
export function mergeChats(
  list: readonly unknown[],
  stored: readonly Chat[],
  reading: Reading,
): Chat[] {
  const known = new Map(stored.map((chat) => [chat.id, chat]));
  const chats = new Set<Chat>();
  for (const sent of listOf(list, readChat).filter(hasPartner)) {
    const held = known.get(sent.id);
    const merged = mergeChat(sent, held, reading);
    const chat = held ? bringUpToDate(held, merged) : merged;
    known.set(chat.id, chat);
    chats.add(chat);
  }
  return [...chats];
}

/** A chat of the account with itself is no chat: nobody talks to themselves. */
function hasPartner({ type, peer }: ServerChat): boolean {
  return type === 'group' || (peer !== '' && !sameUid(peer, 'me'));
}

function mergeChat(sent: ServerChat, stored: Chat | undefined, reading: Reading): Chat {
  const messages = messagesOf(sent, stored, reading.openChat === sent.id);
  return withChatChoices({
    ...sent,
    messages,
    // A message of this phone or a pushed one may be newer than the list.
    updatedAt: Math.max(sent.updatedAt, messages.at(-1)?.ts ?? 0),
    unread: unreadOf(sent, stored, reading.readAt[sent.id]),
    historyPending: stored?.historyPending ?? false,
    historyPendingAt: stored?.historyPendingAt ?? 0,
    historyLoaded: Boolean(stored?.historyLoaded) && !isAfterGap(sent, stored),
  });
}

/** The first of the excerpt is new here: after a long sleep others are missing before it. */
function isAfterGap(sent: ServerChat, stored: Chat | undefined): boolean {
  const [first] = sent.messages;
  return first !== undefined && !findCopy(stored?.messages ?? [], first);
}

/** A list is older than what has happened here since the server made it. */
function unreadOf(sent: ServerChat, stored: Chat | undefined, readAt: number | undefined): number {
  const last = sent.messages.at(-1)?.ts ?? 0;
  const newest = stored?.messages.findLast((message) => message.id)?.ts ?? 0;
  if (stored && newest > last) return stored.unread;
  if (readAt !== undefined && readAt >= last) return 0;
  // The server may not have heard yet what was read here, before a restart too.
  if (last && newest === last && !stored?.unread) return 0;
  return sent.unread ?? stored?.unread ?? 0;
}

/** The whole history of the chat is on its way. */
export function awaitsHistory({ historyPending, historyPendingAt }: Chat): boolean {
  return historyPending && Date.now() - historyPendingAt < HISTORY_WAIT;
}

function messagesOf(sent: ServerChat, stored: Chat | undefined, isOpen: boolean): Message[] {
  if (!stored?.messages.length) return mergeChatMessages([], sent.messages);
  const { messages } = stored;
  // A short excerpt would only make the page jump before the whole history comes.
  if (isOpen && awaitsHistory(stored)) return messages;
  const merged = holdsAll(messages, sent.messages)
    ? messages
    : withoutDelivered(mergeChatMessages(messages, sent.messages), sent.messages);
  // Nothing leaves a chat while somebody reads it.
  return isOpen ? merged : newestMessages(merged, KEPT_MESSAGES);
}
