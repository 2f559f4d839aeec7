import { blankMe } from '../base/blank';
import { idMap } from '../base/id-map';
import type { StoredDocument } from '../records';

/** The member whose record tells the demonstration data from a real member's. */
export const DEMO_MEMBER = 'u_demo1';

/** Where an account of the server begins: signed out, without any content. */
export function emptySeed(): StoredDocument {
  return {
    version: 2,
    me: {
      ...blankMe(),
      xp: 0,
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
