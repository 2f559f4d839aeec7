import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { sameAccount } from '../../core/server/connection';
import { refusalOf } from '../../core/server/request';
import { closeIdleLayers } from '../frame/layers';
import { applyView } from '../page/navigate';
import { change, ui } from '../state/ui';
import { isAtSignIn } from '../state/where';
import { decideView } from './first-view';

/** Whether the server knows the session no longer. The sign-in page says why. */
export function isSessionOver(error: unknown): boolean {
  const { status, data } = refusalOf(error);
  if (status !== 401) return false;
  // Who never signed in is refused as well, and has lost nothing.
  if (!API.token) return true;
  // Perhaps somebody else holds this phone. Its next start, also without a network, begins at the door.
  Store.get().settings.signedOut = true;
  Store.save();
  ui.authNotice =
    data.code === 'SESSION_REPLACED'
      ? '您的账号已在其他设备登录，如非本人操作，请尽快修改密码。'
      : '登录状态已失效，请重新登录';
  return true;
}

/** Whether the member was sent to the sign-in page for the session that the phone still has. */
let isSame: (() => boolean) | null = null;

/**
 * It ended while the app was away, so no event has told of it. Everything stays on the phone until it is
 * clear who signs in: what was written or could not be sent is most likely the same member's.
 */
export function leaveForSignIn(): void {
  const isOutside = ui.guest || [ui, ...ui.stack].some(isAtSignIn);
  if (isOutside) return;
  isSame = sameAccount();
  closeIdleLayers();
  change({ tab: 'messages', authMode: 'login', stack: [] });
  applyView('auth');
}

/** The server knows the session after all: some forget all of them for a moment. */
export function returnFromSignIn(): void {
  if (!isAtSignIn() || !isSame?.()) return;
  isSame = null;
  ui.authNotice = '';
  decideView(true);
}
