import { number, text } from '../src/core/base/read';
import { dayKey, HOUR } from './days';
import { levelOf, postCount } from './growth';
import { type App, DONE, input, refuse, signedIn } from './http';
import { likesOf } from './post-replies';
import type { Member } from './records';
import type { World } from './world';

const DAILY_CAP = 2400;
const LISTEN_CAP = 60;
/** Seconds of listening for one point. */
const LISTEN_STEP = 360;
/** More than the radio reports at once. */
const LONGEST_TICK = 120;
const BASE = 24;

interface Gain {
  kind: 'listen' | 'post' | 'comment' | 'like' | 'checkin' | 'invite';
  gain: number;
  text: string;
  ts: number;
}

/** How often each type is among members who are not modelled one by one. */
const CROWD = {
  INFP: 184,
  ENFP: 141,
  INFJ: 126,
  INTP: 103,
  ISFJ: 96,
  ENFJ: 84,
  ISFP: 79,
  INTJ: 67,
};
const TYPE = /^[EI][SN][TF][JP]$/;

export function seasonRoutes(app: App, world: World): void {
  /** Seconds that members have listened to the radio, by day. */
  const listened = new Map<Member, Map<string, { seconds: number; ts: number }>>();
  const gainsOf = (member: Member): Gain[] => [
    ...[...(listened.get(member)?.values() ?? [])].map(({ seconds, ts }) => ({
      kind: 'listen' as const,
      gain: Math.min(LISTEN_CAP, Math.floor(seconds / LISTEN_STEP)),
      text: `听了 ${Math.floor(seconds / 60)} 分钟`,
      ts,
    })),
    ...deeds(world, member),
  ];
  const standing = (member: Member) => {
    const gains = gainsOf(member).filter(({ gain }) => gain > 0);
    const today = gains.filter(({ ts }) => dayKey(ts) === dayKey(world.now()));
    const sum = (some: readonly Gain[]) => some.reduce((all, { gain }) => all + gain, 0);
    return { gains, score: BASE + sum(gains), todayGain: Math.min(DAILY_CAP, sum(today)) };
  };

  app.get('/api/sonavel/me', (c) => {
    const me = signedIn(c);
    const { gains, score, todayGain } = standing(me);
    const all = [...world.members.values()]
      .filter((member) => !member.official && !member.banned)
      .map((member) => ({
        uid: member.uid,
        name: member.name,
        avatar: member.avatar,
        photo: member.photo,
        score: standing(member).score,
        me: member === me,
        posts: postCount(world, member),
        level: levelOf(world, member).lv,
      }))
      .sort((a, b) => b.score - a.score);
    return c.json({
      myScore: score,
      rank: all.findIndex((entry) => entry.me) + 1,
      total: all.length,
      top: all.slice(0, 3),
      all,
      season: seasonAt(world.now()),
      todayGain,
      dailyCap: DAILY_CAP,
      entries: gains.sort((a, b) => b.ts - a.ts).slice(0, 30),
    });
  });

  app.post('/api/sonavel/listen-tick', async (c) => {
    const me = signedIn(c);
    const seconds = Math.min(LONGEST_TICK, Math.max(0, number((await input(c)).sec)));
    const days = listened.get(me) ?? new Map();
    listened.set(me, days);
    const today = dayKey(world.now());
    const before = days.get(today)?.seconds ?? 0;
    days.set(today, { seconds: before + seconds, ts: world.now() });
    const { score, todayGain } = standing(me);
    return c.json({ ...DONE, myScore: score, todayGain, dailyCap: DAILY_CAP });
  });

  app.post('/api/mbti/submit', async (c) => {
    const me = signedIn(c);
    const type = text((await input(c)).type);
    if (!TYPE.test(type)) refuse(400, '没有这种人格类型');
    const first = !me.mbti;
    me.mbti = type;
    return c.json({ first });
  });

  app.get('/api/mbti/stats', (c) => {
    signedIn(c);
    const counts = new Map(Object.entries(CROWD));
    for (const { mbti } of world.members.values()) {
      if (mbti) counts.set(mbti, (counts.get(mbti) ?? 0) + 1);
    }
    return c.json({ types: [...counts].map(([type, count]) => ({ type, count })) });
  });
}

/** What a member has done since the season began. */
function deeds(world: World, member: Member): Gain[] {
  const { startAt } = seasonAt(world.now());
  const gains: Gain[] = member.checkins.map((day) => {
    const [y = 0, m = 1, d = 1] = day.split('-').map(Number);
    return { kind: 'checkin', gain: 1, text: '每日签到', ts: Date.UTC(y, m - 1, d, 1) };
  });
  for (const post of world.posts) {
    // Everybody reads this ranking: whoever rises with an anonymous post has written it.
    if (post.anon && post.uid === member.uid) continue;
    const title = `《${post.text.slice(0, 8)}》`;
    if (post.uid === member.uid && post.reviewStatus === 'approved') {
      const likes = likesOf(post);
      gains.push({ kind: 'post', gain: 8, text: title, ts: post.ts });
      gains.push({ kind: 'like', gain: likes, text: `${title}收到 ${likes} 个赞`, ts: post.ts });
    }
    for (const comment of post.comments) {
      if (comment.uid !== member.uid) continue;
      gains.push({ kind: 'comment', gain: 2, text: `评论了${title}`, ts: comment.ts });
    }
  }
  for (const { name, invitedBy } of world.members.values()) {
    if (invitedBy?.uid !== member.uid || invitedBy.status !== 'approved') continue;
    gains.push({ kind: 'invite', gain: 10, text: `${name} 加入了岚汐`, ts: invitedBy.ts });
  }
  return gains.filter(({ ts }) => ts >= startAt);
}

/** Seasons begin in March, June, September and December. */
function seasonAt(now: number) {
  const date = new Date(now + 8 * HOUR);
  const month = date.getUTCMonth();
  const begun = Math.floor((month + 1) / 3) * 3 - 1;
  return {
    name: `澄音季 · ${['冬', '春', '夏', '秋'][Math.floor((month + 1) / 3) % 4]}`,
    startAt: Date.UTC(date.getUTCFullYear(), begun, 1) - 8 * HOUR,
  };
}
