import { HOUR } from '../base/time';
import type { StoredDocument } from '../records';
import { DEMO_MEMBER, emptySeed } from './seed';
import { seedChats } from './seed-chats';
import { seedPosts } from './seed-posts';
import { seedUsers } from './seed-users';

/** The document of the demonstration: a community as a newcomer meets it, signed out. */
export function seed(): StoredDocument {
  const now = Date.now();
  const users = seedUsers();
  return {
    ...emptySeed(),
    users,
    friends: ['official'],
    following: ['official'],
    followers: [DEMO_MEMBER, 'official'],
    mail: [
      {
        id: 'mail_welcome',
        kind: 'system',
        title: '欢迎来到岚汐',
        body: '这里是你的站内邮箱。举报处理结果、认证审核结果、处罚通知都会发到这里，不会打扰聊天。',
        ts: now - 2 * HOUR,
        read: false,
      },
    ],
    chats: seedChats(now, users),
    posts: seedPosts(now, users),
  };
}
