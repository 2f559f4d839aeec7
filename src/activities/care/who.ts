/*
 * Tells guests, known by a flag or by lacking token, uid and code alike, from members, and whether
 * protection of minors is on.
 */
import { API } from '../../core/api';
import { G } from '../../core/app';
import { attempt } from '../../core/attempt';
import { Store } from '../../core/store';
import { ui } from '../../shell/ui';

export function isGuest(): boolean {
  if (ui.guest) return true;
  const { uid, code } = Store.get().me;
  return !API.token && !uid && !code;
}

/** Letters of strangers are not for members under protection. */
export function minorOn(): boolean {
  return attempt(() => G.Minor?.on?.()) ?? false;
}
