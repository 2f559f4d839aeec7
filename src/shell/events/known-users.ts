import { bareUid, sameUid } from '../../core/identity';
import type { Chat, User } from '../../core/records';
import { Store } from '../../core/store';

/** Lays what an event says of a member over what is known of them. */
export function updateUser(uid: string, news: User): User {
  const { users } = Store.get();
  const bare = bareUid(uid);
  // Records carry the uid with or without its "u"; the member stays one.
  const key = [uid, bare, `u${bare}`].find((one) => users[one]) ?? uid;
  const known = users[key];
  const user: User = {
    name: '用户',
    avatar: 0,
    photo: '',
    ...known,
    ...news,
    uid: known?.uid ?? uid,
  };
  users[key] = user;
  return user;
}

export function directChatsWith(uid: string): Chat[] {
  return Store.get().chats.filter((chat) => chat.type === 'direct' && sameUid(chat.peer, uid));
}
