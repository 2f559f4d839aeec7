import { bareUid, sameUid } from '../base/identity';
import type { Person, User } from '../records';
import { save, stored } from './document';

export const OFFICIAL = 'official';
const TEAM_CODE = '100001';

/** Of the official team some records carry the mark, some only its uid or its number. */
export function isTeam({ official, uid, code }: Person): boolean {
  return Boolean(official) || uid === OFFICIAL || code === TEAM_CODE;
}

/**
 * The record to draw a member with; there always is one. What comes back for a member who is not
 * known is not stored.
 */
export function user(uid: string | null | undefined): User {
  const known = knownUser(uid);
  if (known) return known;
  return uid === OFFICIAL || uid === '' ? officialTeam() : { name: '用户', avatar: 0, code: '' };
}

/** What this phone really knows of a member. */
export function knownUser(uid: string | null | undefined): User | undefined {
  const { me, users } = stored();
  if (uid === 'me') return me;
  const id = uid ?? '';
  // Some records write the uid with a "u" before it, some without.
  return users[id] ?? users[id.startsWith('u') ? id.slice(1) : `u${id}`];
}

function officialTeam(): User {
  return {
    uid: OFFICIAL,
    name: '岚汐官方团队',
    code: TEAM_CODE,
    avatar: 0,
    photo: '',
    official: true,
    v: true,
    vType: 'blue',
  };
}

export function isFollowing(uid: string): boolean {
  return holds(stored().following, uid);
}

export function isFollower(uid: string): boolean {
  return holds(stored().followers, uid);
}

export function isMutual(uid: string): boolean {
  return isFollowing(uid) && isFollower(uid);
}

function holds(uids: readonly string[], uid: string): boolean {
  const bare = bareUid(uid);
  return bare !== '' && uids.some((one) => bareUid(one) === bare);
}

/** Follows a member of the demonstration, or no longer. Says whether the account follows them now. */
export function toggleFollow(uid: string): boolean {
  if (!uid || uid === 'me' || uid === OFFICIAL) return false;
  const document = stored();
  if (isFollowing(uid)) {
    const isOther = (one: string) => !sameUid(one, uid);
    document.following = document.following.filter(isOther);
    document.friends = document.friends.filter(isOther);
  } else {
    document.following.push(uid);
    if (isFollower(uid) && !holds(document.friends, uid)) document.friends.push(uid);
  }
  save();
  return isFollowing(uid);
}

export interface FoundMember {
  uid: string;
  name: string;
  avatar: number;
  photo: string;
  code: string;
  note: string;
  v: boolean;
  friend: boolean;
  follow: boolean;
  mutual: boolean;
}

export function searchUser(query: string): FoundMember[] {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return [];
  const { users, friends, following, followers } = stored();
  return Object.entries(users)
    .filter(([, one]) => one.code?.includes(wanted) || one.name?.toLowerCase().includes(wanted))
    .map(([uid, { name = '', avatar = 0, photo = '', code = '', note = '', v = false }]) => {
      const follow = following.includes(uid);
      const mutual = follow && followers.includes(uid);
      return {
        uid,
        name,
        avatar,
        photo,
        code,
        note,
        v,
        friend: friends.includes(uid),
        follow,
        mutual,
      };
    });
}

/** Friends write freely; anyone else may be sent one message until they follow back. */
export function msgQuota(uid: string): { ok: boolean; mutual: boolean; first?: true } {
  if (isMutual(uid)) return { ok: true, mutual: true };
  if (stored().strangerMsg[uid]) return { ok: false, mutual: false };
  return { ok: true, first: true, mutual: false };
}

export function useStrangerQuota(uid: string): void {
  stored().strangerMsg[uid] = true;
  save();
}
