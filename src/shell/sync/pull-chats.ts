import { API } from '../../core/api';
import { G } from '../../core/base/app';
import { idMap } from '../../core/base/id-map';
import { listOf, number, record, text } from '../../core/base/read';
import { awaitsHistory, chatSig, mergeChats } from '../../core/document/merge-chats';
import { Store } from '../../core/document/store';
import type { ReqOptions } from '../../core/server/request';
import { announceNews } from '../news/announce-message';
import { belongings } from '../state/belongings';
import { ui } from '../state/ui';

/** Of the list that the chats were last brought in line with. */
let applied: string | null = null;

/** What the member changes in the list of chats, until the server has answered. */
const changing = new Set<Promise<unknown>>();
let changes = 0;
/** This phone has changed the chats since that list: even the same one is news. */
let isBehind = false;

belongings.push(() => {
  applied = null;
  changing.clear();
});

/** For whatever else changes them here, such as a friendship. Lists that are on their way do not know of it. */
export function chatsChanged(): void {
  changes++;
  isBehind = true;
}

/** Lists that are on their way meanwhile do not know of the change yet, and would undo it. */
export async function changeChats<T>(request: Promise<T>): Promise<T> {
  changing.add(request);
  try {
    return await request;
  } finally {
    if (changing.delete(request)) chatsChanged();
  }
}

/** How often the list was asked for, and which of these requests was answered last: one may overtake another. */
let asked = 0;
let newest = 0;

/** The server's list of chats; nothing when it is outdated. The next poll brings another one. */
export async function fetchChats(options: ReqOptions): Promise<unknown> {
  const before = changes;
  const turn = ++asked;
  const list = await API.chats(true, options);
  if (changing.size || changes > before || turn < newest) return undefined;
  newest = turn;
  return list;
}

/** On a phone that knows no chats yet, none is not the same as not yet. */
export function isAwaitingChats(): boolean {
  return API.isRemote() && applied === null;
}

export function isNewChatList(list: unknown): boolean {
  return Array.isArray(list) && (isBehind || chatSig(list) !== applied);
}

/**
 * Takes over the server's list of chats, shows it and announces what is new. Anything else than a
 * list means that the request failed; the chats stay.
 */
export function applyChats(list: unknown): void {
  const stored = Store.get();
  const before = new Map(stored.chats.map(({ id, messages }) => [id, messages]));
  if (Array.isArray(list)) {
    const open = Store.findChat(ui.chatId);
    // What the open chat does not take now, the next poll has to bring again.
    applied = open && awaitsHistory(open) ? null : chatSig(list);
    isBehind = false;
    const reading = { openChat: ui.chatId, readAt: ui.readChatAt ?? idMap() };
    stored.chats = mergeChats(list, stored.chats, reading);
    repeatReadMarks(list);
  }
  if (ui.mutual) stored.friends = [...ui.mutual];
  rememberPartners();
  Store.save();
  G.showChats?.();
  // A server that is away is asked by that feature itself, ever more seldom.
  if (Array.isArray(list)) G.fetchMissingHistory?.();
  G.fetchNewRequests?.();
  for (const chat of stored.chats) {
    const known = before.get(chat.id);
    announceNews(chat, known);
    const failed = known?.filter((message) => message.failed) ?? [];
    G.takeArrivedWords?.(chat.id, failed);
  }
}

/** Marks get lost where there is no network, and people read there most. */
function repeatReadMarks(list: readonly unknown[]): void {
  for (const sent of listOf(list, record)) {
    const id = text(sent.id);
    if (number(sent.unread) && Store.findChat(id)?.unread === 0) G.markChatReadSoon?.(id);
  }
}

/** Strangers who write must have a name and a face wherever they appear. */
function rememberPartners(): void {
  const { chats, users } = Store.get();
  for (const chat of chats) {
    const { type, peer, name, peerAvatar, peerCode, peerPhoto, peerV, peerBanned } = chat;
    if (type !== 'direct' || !peer) continue;
    const known = users[peer];
    users[peer] = {
      ...known,
      uid: peer,
      name,
      avatar: peerAvatar,
      code: peerCode || known?.code || '',
      photo: peerPhoto,
      v: peerV,
      ...(peerBanned !== undefined && { banned: peerBanned }),
    };
  }
}
