import { idMap } from '../base/id-map';
import type { StoredDocument } from '../records';

/** The member whose record tells the demonstration data from a real member's. */
export const DEMO_MEMBER = 'u_demo1';

/** Where an account of the server begins: signed out, without any content. */
export function emptySeed(): StoredDocument {
  const now = Date.now();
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
    users: idMap(),
    friends: [],
    following: [],
    followers: [],
    strangerMsg: idMap(),
    mail: [],
    chats: [],
    posts: [],
    reports: [],
    feedback: [],
    support: [],
  };
}
