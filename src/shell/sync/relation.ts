import { bareUid, sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import type { Chat, User } from '../../core/records';
import { mutualIds } from '../members/follow-state';
import { directChatsWith, recordsOf } from '../members/known-users';
import { ui } from '../state/ui';
import { chatsChanged } from './pull-chats';

/**
 * How the account stands to other members is written in several places: the lists of `ui` and their
 * stored copies, the members' own records, the chats with them, and what was last tapped on this phone.
 * Whoever learns something new says so here, and all of them change together.
 */
export interface Relation {
  /** The account follows the member. */
  follow?: boolean;
  /** Both follow each other. */
  mutual?: boolean;
}

/** What is not given stays as it is. */
export function noteRelation(uid: string, { follow, mutual }: Relation): void {
  const { following, friends } = Store.get();
  if (follow !== undefined) {
    ui.following = listWith(ui.following ?? following, uid, follow);
    correct(ui.followOverride, uid, follow);
    mark(uid, { follow });
  }
  if (mutual !== undefined) {
    const known = ui.mutual ?? friends;
    ui.mutual = inKnownOrder(listWith(known, uid, mutual), known);
    correct(ui.mutualOverride, uid, mutual);
    mark(uid, { mutual });
    const chats = directChatsWith(uid);
    for (const chat of chats) allowMessages(chat, mutual);
    // Strangers follow a well-known member faster than a list of chats comes.
    if (chats.length) chatsChanged();
  }
  keepLists();
}

/** Whether the member follows the account. The newest follower stands first. */
export function noteFollower(uid: string, follows: boolean): void {
  const others = listWith(ui.followers ?? Store.get().followers, uid, false);
  ui.followers = follows ? [uid, ...others] : others;
  mark(uid, { followsMe: follows });
  keepLists();
}

/**
 * Brings everything else in line with lists that have come whole from the server. The last tap on this
 * phone still counts, for they may be older; who has begun or ceased to follow the account is news.
 */
export function heedLists(): void {
  const before = Store.get();
  for (const uid of missing(before.following, ui.following)) mark(uid, { follow: false });
  for (const uid of missing(before.friends, ui.mutual)) mark(uid, { mutual: false });
  for (const uid of missing(before.followers, ui.followers)) {
    mark(uid, { followsMe: false });
    correct(ui.mutualOverride, uid, false);
  }
  for (const uid of missing(ui.followers, before.followers)) {
    if (ui.followOverride[uid]) correct(ui.mutualOverride, uid, true);
  }
  keepLists();
}

/** Stores copies of the lists for the next start. */
export function keepLists(): void {
  const stored = Store.get();
  const { following, followers, mutual } = ui;
  if (following) {
    stored.following = [...following];
    stored.me.following = [...following];
  }
  if (followers) {
    stored.followers = [...followers];
    stored.me.followers = [...followers];
  }
  if (mutual) {
    stored.friends = [...mutual];
    // Levels ask for friends, and the official team is everybody's.
    ui.mutualCount = mutualIds().length;
  }
}

/** Each reply has an order of its own, and whoever is about to tap a name would meet another. New ones come first. */
export function inKnownOrder(uids: readonly string[], known: Uids): string[] {
  const places = new Map(known?.map((uid, i) => [bareUid(uid), i]));
  const placeOf = (uid: string): number => places.get(bareUid(uid)) ?? -1;
  return [...uids].sort((one, other) => placeOf(one) - placeOf(other));
}

function listWith(uids: readonly string[], uid: string, belongs: boolean): string[] {
  if (!belongs) return uids.filter((one) => !sameUid(one, uid));
  return uids.some((one) => sameUid(one, uid)) ? [...uids] : [...uids, uid];
}

type Uids = readonly string[] | null | undefined;

/** Who stands in the first list but not in the second. */
function missing(uids: Uids, from: Uids): string[] {
  const others = new Set(from?.map(bareUid));
  return (from && uids?.filter((uid) => !others.has(bareUid(uid)))) ?? [];
}

function mark(uid: string, flags: Pick<User, 'follow' | 'followsMe' | 'mutual'>): void {
  for (const user of recordsOf(uid)) Object.assign(user, flags);
}

/** What was last tapped on this phone outweighs late lists, but not what has happened since. */
function correct(choices: Record<string, boolean>, uid: string, truth: boolean): void {
  for (const key of Object.keys(choices)) if (sameUid(key, uid)) choices[key] = truth;
}

/** When nobody knows what came of a tap, the lists tell again. */
export function forgetChoices(uid: string): void {
  for (const choices of [ui.followOverride, ui.mutualOverride]) {
    for (const key of Object.keys(choices)) if (sameUid(key, uid)) delete choices[key];
  }
}

/** How many private messages may be written: any number between friends. */
const FREE = -1;
const SPENT = 0;

/** With a friendship its freedom ends. Whoever was no friend keeps the one message, if it is unused. */
function allowMessages(chat: Chat, friends: boolean): void {
  if (friends) chat.dmLimit = FREE;
  else if (chat.mutual || chat.dmLimit === FREE) chat.dmLimit = SPENT;
  chat.mutual = friends;
}
