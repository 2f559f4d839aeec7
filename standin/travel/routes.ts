import { number, text } from '../../src/core/base/read';
import { dayKey, MIN } from '../days';
import { type App, DONE, input, signedIn } from '../http';
import type { Member } from '../records';
import { memberByName, type World } from '../world';
import postcards from './postcards.json' with { type: 'json' };
import { publicVote } from './public-vote';
import { ENDS_AT, standings } from './votes';

const VOTE_CAP = 40;
const LONGEST = 120;

interface Traveller {
  /** Votes by what earned them, as "day task". */
  claimed: Map<string, number>;
  /** Votes cast, by day. */
  spent: Map<string, number>;
  code: string;
  token: string;
}

interface Card {
  id: string;
  by: Member;
  text: string;
  ts: number;
  region: string;
  /** Likes of members who are not modelled one by one. */
  crowd: number;
  /** When each member liked it. */
  likes: Map<Member, number>;
}

const TASKS = [
  { id: 'checkin', title: '每日签到', reward: 2, target: 1 },
  { id: 'comment', title: '在社区留一条评论', reward: 3, target: 1 },
  { id: 'postcard', title: '发一张明信片', reward: 5, target: 1 },
  { id: 'like', title: '给同好的明信片点 3 个赞', reward: 2, target: 3 },
] as const;

export function travelRoutes(app: App, world: World): void {
  const travellers = new Map<Member, Traveller>();
  const given = new Map<string, number>();
  const reached = publicVote(app, { world, given });
  let cards: Card[] | null = null;

  const today = () => dayKey(world.now());
  const isToday = (ts: number) => dayKey(ts) === today();
  const sum = (counts: Iterable<number>) => [...counts].reduce((all, one) => all + one, 0);
  const travellerOf = (member: Member): Traveller => {
    const known = travellers.get(member);
    if (known) return known;
    const fresh = { claimed: new Map(), spent: new Map(), code: '', token: '' };
    travellers.set(member, fresh);
    return fresh;
  };
  const allCards = (): Card[] => {
    cards ??= postcards.flatMap(({ by, region, minutes, likes, text: words }) => {
      const member = memberByName(world, by);
      const ts = world.now() - minutes * MIN;
      const id = world.nextId('tm');
      return member
        ? [{ id, by: member, text: words, ts, region, crowd: likes, likes: new Map() }]
        : [];
    });
    return cards;
  };

  const progressOf = (me: Member, task: (typeof TASKS)[number]['id']): number => {
    if (task === 'checkin') return me.checkins.includes(today()) ? 1 : 0;
    if (task === 'postcard')
      return allCards().filter(({ by, ts }) => by === me && isToday(ts)).length;
    if (task === 'like')
      return allCards().filter(({ likes }) => isToday(likes.get(me) ?? 0)).length;
    return world.posts
      .flatMap(({ comments }) => comments)
      .filter(({ uid, ts }) => uid === me.uid && isToday(ts)).length;
  };
  const tasksOf = (me: Member) =>
    TASKS.map((task) => {
      const progress = Math.min(task.target, progressOf(me, task.id));
      const claimed = travellerOf(me).claimed.has(`${today()} ${task.id}`);
      return { ...task, progress, done: claimed || progress >= task.target, claimed };
    });
  const votesOf = (me: Member) => {
    const { claimed, spent } = travellerOf(me);
    return sum(claimed.values()) - sum(spent.values());
  };
  const cardRow = (me: Member, card: Card) => {
    const region = standings(given, world.now()).find(({ code }) => code === card.region);
    return {
      id: card.id,
      uid: card.by.uid,
      name: card.by.name,
      text: card.text,
      ts: card.ts,
      ...(region && { regionName: region.name, short: region.short }),
      likes: card.crowd + card.likes.size,
      liked: card.likes.has(me),
    };
  };

  app.get('/api/travel/overview', (c) => {
    const me = signedIn(c);
    const { claimed, spent, code, token } = travellerOf(me);
    const regions = standings(given, world.now());
    return c.json({
      ...DONE,
      season: { name: '澄音季 · 冬', endAt: ENDS_AT },
      regions,
      top: regions.slice(0, 10),
      totalVotes: sum(regions.map(({ votes }) => votes)),
      me: {
        votes: votesOf(me),
        spent: spent.get(today()) ?? 0,
        earned: sum(claimed.values()),
        voteCap: VOTE_CAP,
        tasks: tasksOf(me),
        inviteCount: reached(token),
        code,
      },
      messages: allCards()
        .slice(0, 10)
        .map((card) => cardRow(me, card)),
    });
  });

  app.post('/api/travel/claim', async (c) => {
    const me = signedIn(c);
    const id = text((await input(c)).taskId);
    const task = tasksOf(me).find((one) => one.id === id);
    if (!task?.done) return c.json({ ok: false, error: 'not_done' });
    if (task.claimed) return c.json({ ok: false, error: 'claimed' });
    travellerOf(me).claimed.set(`${today()} ${id}`, task.reward);
    return c.json({
      ...DONE,
      votes: votesOf(me),
      gain: task.reward,
      task: { ...task, claimed: true },
    });
  });

  app.post('/api/travel/vote', async (c) => {
    const me = signedIn(c);
    const { code: wanted, count } = await input(c);
    const code = text(wanted);
    const traveller = travellerOf(me);
    const before = traveller.spent.get(today()) ?? 0;
    if (!standings(given, 0).some((region) => region.code === code)) {
      return c.json({ ok: false, error: 'bad_code' });
    }
    if (before >= VOTE_CAP) return c.json({ ok: false, error: 'quota' });
    if (votesOf(me) <= 0) return c.json({ ok: false, error: 'no_votes' });
    const asked = number(count) === 5 ? 5 : 1;
    const spent = Math.min(asked, votesOf(me), VOTE_CAP - before);
    traveller.spent.set(today(), before + spent);
    traveller.code = code;
    given.set(code, (given.get(code) ?? 0) + spent);
    const regions = standings(given, world.now());
    const region = regions.find((one) => one.code === code);
    return c.json({ ...DONE, votes: votesOf(me), region, top: regions.slice(0, 10), spent });
  });

  app.post('/api/travel/invite', (c) => {
    const traveller = travellerOf(signedIn(c));
    traveller.token ||= world.nextId('trip_');
    const { token } = traveller;
    const url = `${new URL(c.req.url).origin}/travel-vote?travel_token=${token}`;
    return c.json({ ...DONE, token, url, count: reached(token) });
  });

  app.get('/api/travel/messages', (c) => {
    const me = signedIn(c);
    const most = Math.min(50, number(c.req.query('limit'), 30));
    return c.json({
      ...DONE,
      list: allCards()
        .slice(0, most)
        .map((card) => cardRow(me, card)),
    });
  });

  app.post('/api/travel/message', async (c) => {
    const me = signedIn(c);
    const { text: words, code } = await input(c);
    const said = text(words).trim();
    if (!said || said.length > LONGEST)
      return c.json({ ok: false, error: '留言要写 1 到 120 个字' });
    const fresh = {
      id: world.nextId('tm'),
      by: me,
      text: said,
      ts: world.now(),
      region: text(code),
    };
    const card = { ...fresh, crowd: 0, likes: new Map() };
    cards = [card, ...allCards()];
    return c.json({ ...DONE, msg: cardRow(me, card) });
  });

  app.post('/api/travel/message/like', async (c) => {
    const me = signedIn(c);
    const id = text((await input(c)).id);
    const card = allCards().find((one) => one.id === id);
    if (!card) return c.json({ ok: false, error: '这张明信片已经不在了' });
    if (!card.likes.delete(me)) card.likes.set(me, world.now());
    return c.json({ ...DONE, likes: card.crowd + card.likes.size });
  });
}
