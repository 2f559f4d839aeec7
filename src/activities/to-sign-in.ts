import { render } from '../shell/page/render';
import { change } from '../shell/state/ui';

/** For activities that need an account. */
export function toSignIn(): void {
  change({ guest: false, view: 'auth', tab: 'messages', authMode: 'login', stack: [] });
  render();
}
