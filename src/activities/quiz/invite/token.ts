import { localDayKey } from '../../../core/base/time';
import { Store } from '../../../core/document/store';
import { state } from '../state';

/** An invitation waits on this phone for the day on which it came. */
export function clearStaleInvite(): void {
  if (Store.get().quizInviteDay !== localDayKey()) keepInvite('');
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
  Store.get().quizInviteDay = localDayKey();
  Store.saveNow();
}
