import { API } from '../../core/api';
import { G } from '../../core/base/app';
import { Store } from '../../core/document/store';
import { OFFICIAL } from '../../core/document/store-members';
import { readUsers } from '../../core/readers/read-user';
import type { User } from '../../core/records';
import { sameAccount } from '../../core/server/connection';
import { askBetween, RELATIONS } from '../../core/server/event-stream';
import { toastQuote } from '../frame/toast';
import { mutualIds } from '../members/follow-state';
import { renderQuietly } from '../page/render';
import { ui } from '../state/ui';
import { openChatId } from '../state/where';
import { heedLists, inKnownOrder } from './relation';

/**
 * Takes over the server's list of who follows the account. Who follows back is part of it, so that a
 * friendship can also end here.
 */
export function applyFollowers(sent: unknown): void {
  const followers = readUsers(sent).filter(hasUid);
  const added = ui.followers ? followers.filter((user) => !ui.followers?.includes(user.uid)) : [];

  // The list may have left the server before the last tap on a follow button.
  const friends = followers.filter(({ uid, mutual }) => ui.followOverride[uid] ?? mutual);
  takeFriends(friends.map((user) => user.uid));
  ui.followers = followers.map((user) => user.uid);

  const { users } = Store.get();
  for (const user of followers) users[user.uid] = { ...users[user.uid], ...user };
  heedLists();
  Store.save();
  if (added[0]) greet(added[0]);
}

/** The server's list of them; nothing when it is outdated. */
export function fetchFollowers(): Promise<unknown> {
  return askBetween(RELATIONS, () => API.followers());
}

/** The official team stays everybody's friend, although it may stand in nobody's list. */
export function takeFriends(uids: string[]): void {
  if (ui.mutual?.includes(OFFICIAL) && !uids.includes(OFFICIAL)) uids.push(OFFICIAL);
  ui.mutual = inKnownOrder(uids, ui.mutual ?? Store.get().friends);
}

function hasUid(user: User): user is User & { uid: string } {
  return Boolean(user.uid);
}

/** Of several new followers the first is announced. */
function greet({ name }: User): void {
  const notice = `${name || '有人'} 关注了你`;
  G.nativeNotify?.('岚汐 · 新关注', notice);
  if (!document.hidden && !openChatId()) toastQuote(notice);
  renderQuietly();
}

/**
 * The account's own record names friends by their ids alone. Who is not known yet by name comes with
 * the list of followers, to which every friend belongs.
 */
export async function learnFriends(): Promise<void> {
  if (!API.isRemote() || mutualIds().every((uid) => Store.knownUser(uid)?.name)) return;
  const isMine = sameAccount();
  const reply = await fetchFollowers().catch(() => null);
  if (reply && isMine()) applyFollowers(reply);
}
