import { API } from '../core/api';
import { listOf } from '../core/base/read';
import { mergeChatMessages } from '../core/document/merge-messages';
import { Store } from '../core/document/store';
import { readMessage } from '../core/readers/read-chat';
import type { Chat } from '../core/records';
import { sameAccount } from '../core/server/connection';
import { announceNews } from '../shell/news/announce-message';
import { renderQuietly } from '../shell/page/render';
import { belongings } from '../shell/state/belongings';
import { ui } from '../shell/state/ui';
import { isOpenChat, isWatchedChat, openChatId } from '../shell/state/where';
import { noteRead } from '../shell/sync/see-chat';
import { isFromOthers } from './events/receive-message';
import { takeArrivedWords } from './returned-words';
import { skipMissed } from './show-chats';
import { isTemporary } from './temporary-chat';

/**
 * Fetches what the server keeps of a chat that is being opened. Meanwhile the lists of chats leave its
 * messages alone: they bring the last few only, and the page would jump twice.
 */
export async function openHistory(chatId: string): Promise<void> {
  const chat = Store.findChat(chatId);
  if (!chat || !API.isRemote() || isTemporary(chatId)) return;
  Object.assign(chat, { historyPending: true, historyPendingAt: Date.now() });
  await loadHistory(chatId);
}

/** The same for the open chat when something is missing: the phone has slept through a long talk. */
export function fetchMissingHistory(): void {
  const chat = API.isRemote() ? Store.findChat(openChatId()) : null;
  if (chat && !chat.historyLoaded && !isTemporary(chat.id)) void loadHistory(chat.id);
}

/** How often events have come back: a history that was asked for before may lack what was said meanwhile. */
let gaps = 0;

/** Events are here again. In the chat that is open nothing may be missing. */
export function checkHistory(): void {
  gaps++;
  const chat = Store.findChat(openChatId());
  if (chat) chat.historyLoaded = false;
  fetchMissingHistory();
}

const loading = new Set<string>();
belongings.push(() => loading.clear());

/**
 * The list of chats brings a quiet chat no more, so a history that failed to come is asked for again: soon at
 * first, seldom while the server stays away. Its events tell when it is back.
 */
const FIRST_PAUSE = 4000;
const LONGEST_PAUSE = 120_000;
let pause = FIRST_PAUSE;

async function loadHistory(chatId: string): Promise<void> {
  if (loading.has(chatId)) return;
  const isMine = sameAccount();
  const before = gaps;
  loading.add(chatId);
  const reply = await API.messages(chatId).catch(() => null);
  loading.delete(chatId);
  // Every member's chat with the official team has the same name.
  if (!isMine()) return;
  if (Array.isArray(reply)) {
    takeOver(chatId, reply, gaps === before);
    fetchMissingHistory();
  } else {
    tryAgain(pause);
    pause = Math.min(2 * pause, LONGEST_PAUSE);
  }
}

let again = 0;

/** A phone that lies aside waits for its member. */
function tryAgain(after: number): void {
  clearTimeout(again);
  const next = () => (document.hidden ? tryAgain(after) : fetchMissingHistory());
  again = window.setTimeout(next, after);
}

function takeOver(chatId: string, reply: readonly unknown[], historyLoaded: boolean): void {
  pause = FIRST_PAUSE;
  const chat = Store.findChat(chatId);
  if (!chat) return;
  Object.assign(chat, { historyPending: false, historyLoaded, historyPendingAt: 0 });
  if (reply.length) {
    const before = chat.messages;
    const failed = before.filter((message) => message.failed);
    chat.messages = mergeChatMessages(before, listOf(reply, readMessage));
    takeArrivedWords(chatId, failed);
    if (isOpenChat(chat)) skipMissed(chat, chat.messages.length - before.length);
    if (isWatchedChat(chat)) noteRead(chat);
    else countUnseen(chat);
    announceNews(chat, before);
  }
  Store.save();
  // The page writes only what differs, which after a good start is nothing.
  renderQuietly();
}

/** Whoever has left meanwhile has not seen what came since. */
function countUnseen(chat: Chat): void {
  const readAt = ui.readChatAt?.[chat.id] ?? Date.now();
  chat.unread = chat.messages.filter((one) => isFromOthers(one) && one.ts >= readAt).length;
}
