import { idMap } from './id-map';
import type { StoredDocument } from './records';
import { seedChats } from './seed-chats';
import { seedPosts } from './seed-posts';
import { seedUsers } from './seed-users';
import { HOUR } from './time';

/** The member whose record tells the demonstration data from a real member's. */
export const DEMO_MEMBER = 'u_demo1';

/** The document of the demonstration: a community as a newcomer meets it, signed out. */
export function seed(): StoredDocument {
  const now = Date.now();
  const users = seedUsers();
  return {
    version: 2,
    me: {
      name: '',
      code: '',
      pass: '',
      bio: '',
      avatar: 0,
      photo: '',
      v: false,
      joined: now,
      xp: 0,
      streak: 0,
      lastCheckin: '',
      xpDay: 0,
      xpWeek: 0,
      bg: 0,
      nameColor: '',
      achShow: idMap(),
      flowers: 5,
      flowerLog: [],
      flowerXpStep: 5,
      flowerXpReward: 5,
      featuredMin: 10,
      featuredXp: 15,
    },
    settings: { simulate: true, notify: true, msgSound: 'system', tutorialDone: false },
    users,
    friends: ['official'],
    following: ['official'],
    followers: [DEMO_MEMBER, 'official'],
    strangerMsg: idMap(),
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
    reports: [],
    feedback: [],
    support: [],
  };
}

/** The same without any content: where an account of the server begins. */
export function emptySeed(): StoredDocument {
  return {
    ...seed(),
    users: idMap(),
    friends: [],
    following: [],
    followers: [],
    strangerMsg: idMap(),
    mail: [],
    chats: [],
    posts: [],
  };
}
