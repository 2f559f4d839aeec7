import { bareUid, sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import type { Chat, User } from '../../core/records';
import { takePage } from './take-posts';

/** Lays what an event says of a member over what is known of them. */
export function updateUser(uid: string, news: User): User {
  const { users } = Store.get();
  const key = spellings(uid).find((one) => users[one]) ?? uid;
  const known = users[key];
  const user: User = {
    name: '用户',
    avatar: 0,
    photo: '',
    ...known,
    ...news,
    ...(news.posts && { posts: takePage(news.posts) }),
    uid: known?.uid ?? uid,
  };
  users[key] = user;
  return user;
}

/** The records kept of a member; a profile that was opened under the other spelling has one of its own. */
export function recordsOf(uid: string): User[] {
  const { users } = Store.get();
  return spellings(uid).flatMap((key) => users[key] ?? []);
}

/** Records carry the uid with or without its "u"; the member stays one. */
function spellings(uid: string): string[] {
  const bare = bareUid(uid);
  return [...new Set([uid, bare, `u${bare}`])];
}

export function directChatsWith(uid: string): Chat[] {
  return Store.get().chats.filter((chat) => chat.type === 'direct' && sameUid(chat.peer, uid));
}
