import { bareUid, sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import type { User } from '../../core/records';
import { myName, myUid } from '../me';
import { DAILY_CAP } from './levels';
import type { BoardEntry, SeasonBoard } from './record';

const BASE = 24;

/** The points as far as this phone can tell, for as long as there is no server. */
export function localBoard(): SeasonBoard {
  const { me, users } = Store.get();
  const written = countWritten();
  const entry = (uid: string, user: Counted, isMe: boolean): BoardEntry => ({
    uid,
    name: isMe ? myName() : user.name || uid,
    avatar: user.avatar ?? 0,
    photo: user.photo ?? '',
    score: estimate(user, written(uid)),
    me: isMe,
    posts: written(uid).posts,
    level: user.level ?? 0,
  });
  const mine = entry(myUid(), me, true);
  const others = Object.entries(users)
    .filter(([uid, user]) => !user.official && !sameUid(uid, mine.uid))
    .map(([uid, user]) => entry(uid, user, false));
  const all = [mine, ...others].sort((a, b) => b.score - a.score);
  const { posts, comments, likes } = written(mine.uid);
  return {
    myScore: mine.score,
    rank: 1 + all.filter(({ score }) => score > mine.score).length,
    total: all.length,
    top: all.slice(0, 3),
    all,
    breakdown: {
      score: mine.score,
      posts,
      comments,
      likes,
      checkins: checkinsOf(me),
      invites: invitesOf(me),
      base: BASE,
      xp: Math.max(0, me.xp ?? 0),
    },
    season: null,
    todayGain: 0,
    dailyCap: DAILY_CAP,
    earnRules: null,
    entries: null,
  };
}

/** Of the account more is known than of others. */
type Counted = Partial<User> & { checkinTotal?: number; invites?: number };

interface Written {
  posts: number;
  comments: number;
  likes: number;
}

/** Walks all posts and their comments once, for everybody. */
function countWritten(): (uid: string) => Written {
  const byMember = new Map<string, Written>();
  const of = (uid: string | undefined): Written => {
    const bare = bareUid(uid);
    const counts = byMember.get(bare) ?? { posts: 0, comments: 0, likes: 0 };
    byMember.set(bare, counts);
    return counts;
  };
  for (const post of Store.get().posts) {
    const author = of(post.uid);
    author.posts++;
    author.likes += Math.max(0, post.likes ?? 0);
    for (const comment of post.comments) of(comment.uid).comments++;
  }
  return of;
}

function estimate(user: Counted, { posts, comments, likes }: Written): number {
  const experience = 0.42 * Math.max(0, user.xp ?? 0);
  const deeds = 8 * posts + 2 * comments + likes + checkinsOf(user) + 10 * invitesOf(user);
  return Math.round(BASE + experience + deeds);
}

function checkinsOf(user: Counted): number {
  return Math.max(0, user.checkinTotal || user.streak || 0);
}

function invitesOf(user: Counted): number {
  return Math.max(0, user.invites ?? 0);
}
