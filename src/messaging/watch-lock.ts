import { API } from '../core/api';
import { every } from '../core/base/every';
import { Store } from '../core/document/store';
import { readProfile } from '../core/readers/read-user';
import { sameAccount } from '../core/server/connection';
import { recordsOf } from '../shell/members/known-users';
import { renderQuietly } from '../shell/page/render';
import { openChatId } from '../shell/state/where';
import { peerWarning } from './composer-state';

const LOOK_EVERY = 10_000;

/** Most of what locks a chat ends at its own time. */
export function watchLock(left: AbortSignal): void {
  every(LOOK_EVERY, () => document.querySelector('#sendBtn:disabled') && renderQuietly(), left);
  const chat = Store.findChat(openChatId());
  if (chat && peerWarning(chat)?.blocks) void askForPeer(chat.peer);
}

/** Nothing tells this phone that the penalty of somebody else was lifted before its time. */
export async function askForPeer(uid: string): Promise<void> {
  const isMine = sameAccount();
  const profile = readProfile(await API.user(uid).catch(() => null));
  if (!profile || !isMine()) return;
  const { banned, muted, muteUntil } = profile;
  for (const user of recordsOf(uid)) Object.assign(user, { banned, muted, muteUntil });
  Store.save();
  renderQuietly();
}
