import { G } from '../core/app';
import { byId } from '../core/dom';
import type { Chat } from '../core/records';
import { repaintRows } from './render';
import { listPosition, settleList } from './scroll';

/** Whoever reads further up than this (px) is left there. */
const NEAR_END = 90;

/**
 * Brings the rows of the open chat up to date and touches nothing else, so that a message shows also
 * while the member writes, or while a video keeps the page from being painted. `follow` goes to the
 * end of the chat wherever the reader is.
 */
export function showChatRows(chat: Chat, follow = false): void {
  const messages = byId('chatScroll');
  const position = follow ? null : listPosition(messages, NEAR_END);
  const rows = G.chatRowsHTML?.(chat);
  if (rows && repaintRows(rows)) settleList(messages, position);
}
