import { render } from '../shell/render';
import { change } from '../shell/ui';

/** For activities that need an account. */
export function toSignIn(): void {
  change({ guest: false, view: 'auth', tab: 'messages', authMode: 'login', stack: [] });
  render();
}
