import { API } from '../../core/api';
import { bareUid, sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { isTeam } from '../../core/document/store-members';
import type { User } from '../../core/records';
import { ui } from '../state/ui';

/**
 * How the account stands to other members. What the member did last on this phone counts first: lists
 * that are still on their way may not know of it yet.
 */
export function isFollowing(uid: string, known: User | undefined = Store.knownUser(uid)): boolean {
  if (!API.isRemote()) return Store.isFollowing(uid);
  if (Object.hasOwn(ui.followOverride, uid)) return Boolean(ui.followOverride[uid]);
  const { following, me } = Store.get();
  return (
    [ui.following, following, me.following].some((uids) => holds(uids, uid)) || !!known?.follow
  );
}

export function isFollower(uid: string): boolean {
  if (!API.isRemote()) return Store.isFollower(uid);
  return holds(ui.followers ?? Store.get().followers, uid) || !!Store.knownUser(uid)?.followsMe;
}

/** Both follow each other. */
export function isMutual(uid: string, known: User | undefined = Store.knownUser(uid)): boolean {
  if (!API.isRemote()) return Store.isMutual(uid);
  if (Object.hasOwn(ui.mutualOverride, uid)) return Boolean(ui.mutualOverride[uid]);
  return holds(ui.mutual ?? Store.get().friends, uid) || !!known?.mutual;
}

function holds(uids: readonly string[] | null | undefined, uid: string): boolean {
  return uids ? membersIn(uids).has(bareUid(uid)) : false;
}

/** Pages ask for each of thousands of rows. Lists that change are made anew, or grow by a member. */
const known = new WeakMap<readonly string[], { size: number; members: ReadonlySet<string> }>();

function membersIn(uids: readonly string[]): ReadonlySet<string> {
  const found = known.get(uids);
  if (found?.size === uids.length) return found.members;
  const members = new Set(uids.map(bareUid));
  members.delete('');
  known.set(uids, { size: uids.length, members });
  return members;
}

/** For uids as the server spells them, such as that of an open profile. */
export function isBlocked(uid: string): boolean {
  const { blocked, me } = Store.get();
  return ((API.isRemote() ? me.blocked : blocked) ?? []).includes(uid);
}

/** For uids out of chats and other records, which may be spelled with or without their "u". */
export function isBlockedPeer(uid: string): boolean {
  const { blocked = [], me } = Store.get();
  return [...blocked, ...(me.blocked ?? [])].some((one) => sameUid(one, uid));
}

export const BLOCKED = '你已拉黑该用户。解除拉黑后可重新关注并恢复私信。';

/** The friends who can be picked, for a group: the official team is everybody's friend, but joins none. */
export function mutualIds(): string[] {
  const friends = (API.isRemote() && ui.mutual) || Store.get().friends;
  const seen = new Set<string>();
  return friends.filter((uid) => {
    const bare = bareUid(uid);
    if (!bare || seen.has(bare) || sameUid(uid, 'me') || isOfficial(uid)) return false;
    seen.add(bare);
    return true;
  });
}

/** The official team can neither be left nor blocked. */
export function isOfficial(uid: string): boolean {
  return isTeam({ ...Store.knownUser(uid), uid });
}

/** Whether a message may be sent to a member now, without limit between friends. */
export interface Quota {
  ok: boolean;
  mutual?: boolean;
  /** One message is left until they follow back. */
  first?: boolean;
}

export function quotaState(uid: string): Quota {
  if (!API.isRemote()) return Store.msgQuota(uid);
  const chat = Store.get().chats.find((one) => one.type === 'direct' && sameUid(one.peer, uid));
  if (!chat) return { ok: true };
  if (chat.mutual) return { ok: true, mutual: true };
  return chat.dmLimit === 0 ? { ok: false } : { ok: true, first: true };
}
