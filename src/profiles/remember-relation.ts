import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { isFollowing, isMutual } from '../shell/members/follow-state';
import { directChatsWith, recordsOf } from '../shell/members/known-users';
import { ui } from '../shell/state/ui';
import { keepLists } from '../shell/sync/relation';

/**
 * Remembers how the account stands to a member. The function it gives brings exactly that back, and
 * leaves alone what has happened between the account and others meanwhile.
 */
export function rememberRelation(uid: string): () => void {
  const isSame = (one: string) => sameUid(one, uid);
  const choicesIn = (map: Record<string, boolean>) =>
    Object.entries(map).filter(([key]) => isSame(key));

  const flags = { follow: isFollowing(uid), mutual: isMutual(uid) };
  const following = ui.following ?? Store.get().following;
  const friends = ui.mutual ?? Store.get().friends;
  const followChoices = choicesIn(ui.followOverride);
  const friendChoices = choicesIn(ui.mutualOverride);
  const allowances = directChatsWith(uid).map((chat) => {
    const { mutual, dmLimit } = chat;
    return () => Object.assign(chat, { mutual, dmLimit });
  });

  const asBefore = (now: readonly string[], before: readonly string[]) => {
    const others = now.filter((one) => !isSame(one));
    const place = Math.max(0, before.findIndex(isSame));
    return [...others.slice(0, place), ...before.filter(isSame), ...others.slice(place)];
  };
  const choose = (map: Record<string, boolean>, before: [string, boolean][]) => {
    for (const [key] of choicesIn(map)) delete map[key];
    for (const [key, choice] of before) map[key] = choice;
  };

  return () => {
    ui.following = asBefore(ui.following ?? [], following);
    ui.mutual = asBefore(ui.mutual ?? [], friends);
    choose(ui.followOverride, followChoices);
    choose(ui.mutualOverride, friendChoices);
    for (const user of recordsOf(uid)) Object.assign(user, flags);
    for (const giveBack of allowances) giveBack();
    keepLists();
  };
}
