import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { OFFICIAL } from '../core/document/store-members';
import type { Chat, Person } from '../core/records';

/** The name that a chat goes by. A private one bears the other member's name, as this phone knows it. */
export function chatTitle({ type, peer, name }: Chat): string {
  if (type !== 'direct' || !peer) return name;
  const known = Store.knownUser(peer)?.name;
  if (known) return known;
  // Old lists named some chats after the member who asked for them.
  return name === Store.get().me.name && !sameUid(peer, 'me') ? '用户' : name;
}

/** Who is on the other side of a private chat. The list of chats knows strangers before anybody else. */
export function chatPartner(chat: Chat): Person {
  const { peer, peerAvatar: avatar, peerPhoto: photo, peerCode: code } = chat;
  if (!peer) return Store.user(OFFICIAL);
  return Store.knownUser(peer) ?? { uid: peer, name: chatTitle(chat), avatar, photo, code };
}
