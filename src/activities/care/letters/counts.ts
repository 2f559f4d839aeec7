import { API } from '../../../core/api';
import { toast } from '../../../shell/frame/toast';
import { renderQuietly } from '../../../shell/page/render';
import { isGuest } from '../../../shell/state/guest';
import { ui } from '../../../shell/state/ui';
import { paint } from '../layer';
import { apiGet, apiPost } from '../server';
import { state } from '../state';
import { countOf, type Unread } from './record';

export function unreadCount(): number {
  return state.letters.unread.total;
}

/** The counts stand on the letters' tabs and wherever else letters can be opened. */
export function showUnread(unread: Unread): void {
  const before = unreadCount();
  state.letters.unread = unread;
  paint();
  if (before !== unreadCount()) renderQuietly();
}

export function sumOf(inbox: number, replies: number): Unread {
  return { inbox, replies, total: inbox + replies };
}

/** Raised by each reading: counts asked for before it still hold what has been read. */
export let readings = 0;

/**
 * Asks whether something new has come, and says so when nothing was waiting before. Resolves with whether
 * the server has answered; never rejects.
 */
export async function fetchUnread(): Promise<boolean> {
  if (ui.guest || isGuest() || !API.isRemote()) return false;
  try {
    const before = readings;
    const reply = await apiGet('/api/mental/letters/unread');
    if (before !== readings) return true;
    const { unreadInit, prevUnread } = state.letters;
    const unread = {
      inbox: countOf(reply.inbox),
      replies: countOf(reply.replies),
      total: countOf(reply.total),
    };
    if (unreadInit && !prevUnread.inbox && unread.inbox) toast('你收到一封新的匿名来信');
    if (unreadInit && !prevUnread.replies && unread.replies) toast('你寄出的信收到一条回复');
    Object.assign(state.letters, { unreadInit: true, prevUnread: unread });
    showUnread(unread);
    return true;
  } catch {
    // The next look asks again.
    return false;
  }
}

export async function markRead(scope: 'inbox' | 'mine'): Promise<void> {
  try {
    await apiPost('/api/mental/letters/read', { scope });
    readings++;
    const { unread, prevUnread } = state.letters;
    const seen = scope === 'inbox' ? { inbox: 0 } : { replies: 0 };
    state.letters.prevUnread = { ...prevUnread, ...seen };
    const { inbox, replies } = { ...unread, ...seen };
    showUnread(sumOf(inbox, replies));
  } catch {
    // The letters stay unread until the server hears of it.
  }
}
