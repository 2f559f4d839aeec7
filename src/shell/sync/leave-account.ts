import { API } from '../../core/api';
import { G } from '../../core/base/app';
import { attempt } from '../../core/base/attempt';
import { sameUid } from '../../core/base/identity';
import { removeKey } from '../../core/base/storage';
import { keysThat } from '../../core/base/stored-keys';
import { Store } from '../../core/document/store';
import { byId } from '../../core/markup/dom';
import { closeLayers } from '../frame/layers';
import { belongings, farewells } from '../state/belongings';
import { newUi, type Ui, ui } from '../state/ui';

/**
 * Empties everything that belonged to the account: the next one on this phone must not see it.
 * Signing out, a kick, deletion and the sign-in of another account all end here. The session itself
 * (`API.logout`) and the next view are the caller's.
 */
export function leaveAccount({ isKicked = false } = {}): void {
  for (const putAway of farewells) attempt(putAway);
  // Whoever leaves against their will wants to find again what they were writing.
  if (!isKicked) forgetStored();
  if (API.isRemote()) {
    for (const key of keysThat('goes')) removeKey(key);
    forgetRelations();
    Store.resetAccount();
  } else {
    // The account stays stored, for no server could give it back.
    Store.get().settings.signedOut = true;
  }
  forgetAccountUi();
  for (const letGo of [closeLayers, () => G.clearDecor?.(), ...belongings]) attempt(letGo);
  Store.save();
}

/** While the account is still known: its uid stands in the keys. */
function forgetStored(): void {
  const uid = Store.get().me.uid || 'me';
  for (const key of keysThat('ends')) removeKey(`${key}.${uid}`);
}

/** Profiles of members may stay for a fast start, but not what the account had to do with them. */
function forgetRelations(): void {
  const stored = Store.get();
  stored.reports = [];
  delete stored.blocked;
  delete stored.settings.mailReadIds;
  delete stored.settings.chatChoices;
  delete stored.settings.achSeen;
  delete stored.settings.achSeenInit;
  for (const [uid, user] of Object.entries(stored.users)) {
    if (sameUid(uid, 'me')) delete stored.users[uid];
    delete user.follow;
    delete user.followsMe;
    delete user.mutual;
    // The posts show which of them the account likes.
    delete user.posts;
    // Nobody hears the answer to this request any more.
    delete user._achFetching;
  }
}

/** These belong to the phone, the server or the operators' console; all others to the account. */
const KEPT: ReadonlySet<string> = new Set<keyof Ui>([
  'view',
  'authMode',
  'lastInputAt',
  'lastScrollAt',
  'topics',
  'netBusy',
  'netTimer',
  'netWatchdog',
  'lastNetToastAt',
  'forceUpdate',
  'forceVersion',
  'updateInfo',
  'updatePromptedVersion',
  'updateCheckedAt',
  'updateChecking',
  'minFeatureVersion',
  'announceShown',
  'regBusy',
  'regBusyAt',
  'logging',
  'rulesTab',
  'securityStats',
  'perm',
  'notifyDiag',
  'audioKey',
  'thanksMuted',
  'adminAuthed',
  'adminTab',
  'adminCache',
  'adminLoading',
  'adminError',
  'adminRetried',
  'adminRefreshBusy',
  'adminPass',
  'adminMsg',
  'minorZone',
  'minorZoneSeq',
]);

/** The same for the screen state alone. */
function forgetAccountUi(): void {
  const fresh = new Map(Object.entries(newUi()));
  for (const field of Object.keys(ui)) {
    if (KEPT.has(field)) continue;
    if (fresh.has(field)) Reflect.set(ui, field, fresh.get(field));
    else Reflect.deleteProperty(ui, field);
  }
  // The page that still stands would hand them on.
  for (const id of ['authPass', 'cmInput']) {
    const field = byId(id, HTMLInputElement);
    if (field) field.value = '';
  }
}
