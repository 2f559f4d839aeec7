import { idMap } from '../base/id-map';
import type { Chat, StoredDocument, User } from '../records';
import { newestMessages } from './merge-messages';

const MESSAGES = 30;

/** Those met last. A team's account knows the whole community, which fits into no phone. */
const MEMBERS = 1000;

/**
 * A smaller copy for a storage that is full: without what the server can send again. Settings, read
 * marks and messages on their way are worth more than a long history.
 */
export function lighten(document: StoredDocument): StoredDocument {
  const users = idMap<User>();
  const known = Object.entries(document.users);
  for (const [i, [uid, { posts: _, ...user }]] of known.entries()) {
    if (i >= known.length - MEMBERS || uid === document.me.uid) users[uid] = user;
  }
  return {
    ...document,
    users,
    chats: document.chats.map(lightenChat),
    // Pictures that wait for their upload lie in the document whole.
    posts: document.posts.map((post) => {
      if (!post.pending) return post;
      return { ...post, media: post.media.filter((entry) => !String(entry).startsWith('data:')) };
    }),
  };
}

export function lightenChat(chat: Chat): Chat {
  return { ...chat, messages: newestMessages(chat.messages, MESSAGES) };
}
