import { idMap } from '../core/base/id-map';
import { sameUid } from '../core/base/identity';
import { dateKey, dayLabel, MIN, timeHM } from '../core/base/time';
import { messageKey } from '../core/document/merge-messages';
import { html, list, type Markup } from '../core/markup/html';
import type { Chat, Message } from '../core/records';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { type Faces, isOwn, messageRowHTML } from './message-row';
import { chatOnScreen } from './temporary-chat';

/** A long chat opens as fast as a short one: it shows its newest messages, older ones on request. */
const NEWEST = 30;

/** After a longer pause the time is told again. */
const PAUSE = 5 * MIN;

/**
 * The oldest message that a chat has shown since it was opened. New messages join at the end; none may
 * push away what somebody is reading further up.
 */
const shownFrom = new Map<string, string>();

export function forgetShown(chatId: string): void {
  shownFrom.delete(chatId);
}

const MORE = 80;

/** Shows more of the open chat's older messages. */
export function showEarlier(): void {
  const chat = chatOnScreen();
  if (!chat) return;
  // What has come since the chat was opened stands there beyond that number: the button would do nothing.
  const shown = chat.messages.length - hiddenCount(chat);
  ui.chatShow = idMap(ui.chatShow);
  ui.chatShow[chat.id] = Math.max(ui.chatShow[chat.id] ?? MORE, shown) + MORE;
  render();
}

/** How many messages are left out above the ones that are shown. */
export function hiddenCount(chat: Chat): number {
  const { messages } = chat;
  const newest = Math.max(0, messages.length - (ui.chatShow?.[chat.id] ?? NEWEST));
  const key = shownFrom.get(chat.id);
  if (!key) return newest;
  const known = messages.findIndex((message) => messageKey(message) === key);
  return known < 0 ? newest : Math.min(known, newest);
}

/** The messages that are shown, with the days and times between them. */
export function messageRowsHTML(chat: Chat): Markup {
  const hidden = hiddenCount(chat);
  const shown = chat.messages.slice(hidden);
  if (shown[0]) shownFrom.set(chat.id, messageKey(shown[0]));
  const faces: Faces = new Map();
  const rows = shown.flatMap((message, i) => {
    const key = messageKey(message);
    const before = shown[i - 1];
    const time = timeAbove(message, before);
    const goesOn = !time && before !== undefined && isSameSender(before, message);
    const row = { key, markup: messageRowHTML(chat, message, hidden + i, goesOn ? null : faces) };
    if (!time) return [row];
    return [{ key: `at|${key}`, markup: html`<div class="chat-date">${time}</div>` }, row];
  });
  return list(
    'chat',
    rows,
    (row) => row.key,
    (row) => row.markup,
  );
}

function isSameSender(one: Message, other: Message): boolean {
  if (isOwn(one)) return isOwn(other);
  return sameUid(one.uid, other.uid) && one.name === other.name;
}

function timeAbove({ ts }: Message, before: Message | undefined): string {
  if (!before || dateKey(before.ts) !== dateKey(ts)) return dayLabel(ts);
  return ts - before.ts > PAUSE ? timeHM(ts) : '';
}
