import { isRecord } from '../../../core/base/read';
import { refusalOf } from '../../../core/server/request';
import { once } from '../../../shell/page/once';
import { paint } from '../layer';
import { apiGet } from '../server';
import { state } from '../state';
import { readings, showUnread, sumOf } from './counts';
import {
  countOf,
  lettersOf,
  type Restriction,
  readReceived,
  readRestriction,
  readSent,
} from './record';

/** What the account may do. While the server does not say, everything: it refuses by itself. */
export async function loadLetterRestriction(): Promise<Restriction> {
  const reply = await apiGet('/api/mental/letters/status').catch(() => ({ restriction: null }));
  state.letters.restriction = readRestriction(reply.restriction);
  paint();
  return state.letters.restriction;
}

/** For the button that stands where neither list has come. */
export const retryLetters = once(loadLetters);

/** Counts the questions of the member's own: what was asked before the last one is not taken over. */
let asked = 0;

/** Both lists in one request: on a weak line each one costs its own connection. */
export async function loadLetters(): Promise<void> {
  const question = ++asked;
  try {
    await takeBundle();
  } catch (error) {
    if (question !== asked) return;
    if (refusalOf(error).status === 404) await loadLettersLegacy();
    else noLetters();
  }
}

/** The same beside whoever reads or answers a letter: where it fails, they keep what they have. */
export async function refreshLetters(): Promise<boolean> {
  try {
    await takeBundle();
  } catch (error) {
    if (refusalOf(error).status !== 404) return false;
    await loadLettersLegacy();
  }
  return true;
}

async function takeBundle(): Promise<void> {
  const question = asked;
  const { letters } = state;
  const before = readings;
  const { restriction, inbox, mine } = await apiGet('/api/mental/letters/bundle');
  if (question !== asked) return;
  if (!isRecord(inbox) || !isRecord(mine)) throw new Error('letters: half of the lists is missing');
  Object.assign(letters, {
    restriction: readRestriction(restriction),
    inbox: lettersOf({ letters: inbox.letters }, readReceived),
    mine: lettersOf({ letters: mine.letters }, readSent),
    inboxErr: false,
    mineErr: false,
  });
  const unread = sumOf(countOf(inbox.unreadCount), countOf(mine.replyUnreadCount));
  showUnread(before === readings ? unread : letters.unread);
}

/** The lists did not come. What had come before stays for when they do. */
export function noLetters(): void {
  Object.assign(state.letters, {
    restriction: readRestriction(null),
    inboxErr: true,
    mineErr: true,
  });
  paint();
}

/** Older servers give the lists one by one. */
async function loadLettersLegacy(): Promise<void> {
  const { allBlocked } = await loadLetterRestriction();
  if (!allBlocked) await Promise.all([loadInbox(), loadMine()]);
}

async function loadInbox(): Promise<void> {
  const { letters } = state;
  try {
    const reply = await apiGet('/api/mental/letters/inbox');
    letters.inbox = lettersOf(reply, readReceived);
    letters.inboxErr = false;
    const unread = letters.inbox.filter((one) => one.unread).length;
    showUnread(sumOf(countOf(reply.unreadCount, unread), letters.unread.replies));
  } catch {
    letters.inboxErr = true;
    paint();
  }
}

async function loadMine(): Promise<void> {
  const { letters } = state;
  try {
    const reply = await apiGet('/api/mental/letters/mine');
    letters.mine = lettersOf(reply, readSent);
    letters.mineErr = false;
    const unread = letters.mine.filter((one) => one.replyUnread).length;
    showUnread(sumOf(letters.unread.inbox, countOf(reply.replyUnreadCount, unread)));
  } catch {
    letters.mineErr = true;
    paint();
  }
}
