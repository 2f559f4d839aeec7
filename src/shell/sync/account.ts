import { G } from '../../core/base/app';
import { record } from '../../core/base/read';
import { readStored } from '../../core/base/storage';
import { Store } from '../../core/document/store';
import { type AccountReply, readAccount } from '../../core/readers/read-account';
import { readFrame, readTitle } from '../../core/readers/read-person';
import type { Me, User } from '../../core/records';
import { sentFields } from '../../core/server/sent-fields';
import { noteRiskCase } from '../news/risk-notice';
import { ui } from '../state/ui';
import { accountAfter, accountFieldsThat } from './account-fields';
import { heedLists, inKnownOrder, keepLists } from './relation';

/**
 * Brings the stored account in line with the server's record of it. The record must be complete:
 * follow lists that it lacks count as empty. Those from before an event are left out. The caller repaints.
 */
export function applyMe(sent: unknown, hasNewLists = true): void {
  const reply = readAccount(sent);
  if (!reply) return;
  const { me, settings } = Store.get();
  delete settings.signedOut;
  Object.assign(me, accountAfter('full', reply, me));
  tryOnTestDecor(me);
  noteRiskCase(me);
  if (hasNewLists) applyRelations(reply);
  else keepLists();
  copyToUsers(me);
  Store.save();
}

/** While every frame is unlocked for a test, the one being tried on outlives the server's word. */
function tryOnTestDecor(me: Me): void {
  if (!G.TEST_ALL_FRAMES) return;
  const worn = record(readStored('qnl.testDecor'));
  if ('frame' in worn) me.frame = readFrame(worn.frame);
  if ('title' in worn) me.title = readTitle(worn.title);
}

/** Friends are the members who follow each other. A list that is missing is empty. */
export function applyRelations({ following, followers, friends }: AccountReply): void {
  const { uid: own } = Store.get().me;
  const others = (uids: readonly string[] = []) =>
    [...new Set(uids)].filter((uid) => uid && uid !== own);
  ui.following = others(following);
  ui.followers = others(followers);
  ui.mutual = inKnownOrder(others(friends), ui.mutual ?? Store.get().friends);
  heedLists();
}

const SHOWN_TO_ALL = accountFieldsThat('seen') as (keyof User)[];

/** Pages read members from `users`, the account's own profile included. */
function copyToUsers(me: Me): void {
  if (!me.uid) return;
  const { users } = Store.get();
  const twin = /^u/i.test(me.uid) ? me.uid.slice(1) : `u${me.uid}`;
  for (const uid of users[twin] ? [me.uid, twin] : [me.uid]) {
    const user: User = { ...users[uid] };
    for (const name of SHOWN_TO_ALL) delete user[name];
    users[uid] = { ...user, ...sentFields<User, keyof User>(me, SHOWN_TO_ALL), uid };
  }
}
