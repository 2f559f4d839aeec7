import { Store } from '../../core/document/store';
import { toSignIn } from '../to-sign-in';
import { layer } from './layer';
import { state } from './state';

/** The sign-in opens the quiz again, with the invitation that waited. */
export function goLogin(): void {
  const stored = Store.get();
  if (state.inviteToken) {
    stored.quizInvite = state.inviteToken;
    stored.quizInviteAutoOpen = true;
  } else {
    stored.quizAutoOpen = true;
  }
  Store.saveNow();
  layer.close();
  toSignIn();
}
