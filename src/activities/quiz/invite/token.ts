import { Store } from '../../../core/store';
import { state } from '../state';

/** The local day, as it has always been stored: 2026-12-5. */
export function inviteDayKey(now = new Date()): string {
  return `${now.getFullYear()}-${now.getMonth() + 1}-${now.getDate()}`;
}

/** An invitation waits on this phone for the day on which it came. */
export function clearStaleInvite(): void {
  if (Store.get().quizInviteDay !== inviteDayKey()) keepInvite('');
}

/** Takes an invitation in hand, across a restart or the way to the sign-in page. */
export function takeInvite(token: string): void {
  state.inviteToken = token;
  state.inviteNotice = '';
  state.inviteNoticeToken = '';
  if (token) keepInvite(token);
}

export function keepInvite(token: string): void {
  Store.get().quizInvite = token;
  keepDay();
}

export function keepDay(): void {
  Store.get().quizInviteDay = inviteDayKey();
  Store.saveNow();
}
