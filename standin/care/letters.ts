import { text } from '../../src/core/base/read';
import { DAY, dayKey } from '../days';
import { type App, DONE, input, refuse, signedIn } from '../http';
import { mayTalk } from '../penalties';
import type { Member } from '../records';
import type { World } from '../world';

const A_DAY = 3;
/** So many members get each letter. */
const RECIPIENTS = 3;

interface Answer {
  uid: string;
  text: string;
  ts: number;
}

interface Letter {
  id: string;
  /** Nobody but the operators learns it. */
  from: string;
  to: string[];
  text: string;
  ts: number;
  readBy: Set<string>;
  answers: Answer[];
  seenAnswers: number;
}

export function letterRoutes(app: App, world: World): void {
  const letters: Letter[] = [];
  const post = (from: string, to: string[], words: string, ts = world.now()) => {
    const id = world.nextId('lt');
    world.authors.set(id, from);
    letters.unshift({
      id,
      from,
      to,
      text: words,
      ts,
      readBy: new Set(),
      answers: [],
      seenAnswers: 0,
    });
  };
  const nameOf = (one: Letter, { uid }: Answer) => `${one.id}-${uid}`;
  const everybody = [...world.members.values()].filter((one) => !one.official);
  const [first, second, ...others] = everybody.map((one) => one.uid);
  post(others[0] ?? '', [first ?? '', second ?? ''], LAST_BOWL, world.now() - DAY);

  const answerOf = ({ uid, text: words, ts }: Answer) => {
    const { name = '', avatar = 0, photo = '' } = world.members.get(uid) ?? {};
    return { uid, name, avatar, photo, ts, text: words };
  };
  const inboxOf = (me: Member) => {
    const received = letters.filter((one) => one.to.includes(me.uid));
    return {
      letters: received.map((one) => {
        const answer = one.answers.find(({ uid }) => uid === me.uid);
        return {
          id: one.id,
          text: one.text,
          ts: one.ts,
          unread: !one.readBy.has(me.uid),
          replied: answer !== undefined,
          reply: answer && answerOf(answer),
        };
      }),
      unreadCount: received.filter((one) => !one.readBy.has(me.uid)).length,
    };
  };
  const restrictionOf = ({ banned, muteUntil }: Member) => {
    const isMuted = banned || muteUntil > world.now();
    return { allBlocked: banned, sendBlocked: isMuted, replyBlocked: isMuted };
  };
  const mineOf = (me: Member) => {
    // Whoever is blocked does not learn from a refusal whose letter it was.
    const isHeard = ({ uid }: Answer) => !me.blocked.includes(uid);
    const unseen = (one: Letter) => one.answers.slice(one.seenAnswers).filter(isHeard).length;
    const sent = letters.filter((one) => one.from === me.uid);
    return {
      letters: sent.map((one) => ({
        id: one.id,
        text: one.text,
        ts: one.ts,
        replyUnread: unseen(one) > 0,
        replies: one.answers.filter(isHeard).map((answer) => ({
          id: nameOf(one, answer),
          ...answerOf(answer),
        })),
      })),
      replyUnreadCount: sent.reduce((sum, one) => sum + unseen(one), 0),
    };
  };

  app.get('/api/mental/letters/status', (c) => {
    return c.json({ ...DONE, restriction: restrictionOf(signedIn(c)) });
  });

  app.get('/api/mental/letters/bundle', (c) => {
    const me = signedIn(c);
    return c.json({
      ...DONE,
      restriction: restrictionOf(me),
      inbox: inboxOf(me),
      mine: mineOf(me),
    });
  });

  // Older servers have these instead of the bundle.
  app.get('/api/mental/letters/inbox', (c) => c.json({ ...DONE, ...inboxOf(signedIn(c)) }));
  app.get('/api/mental/letters/mine', (c) => c.json({ ...DONE, ...mineOf(signedIn(c)) }));

  app.get('/api/mental/letters/unread', (c) => {
    const me = signedIn(c);
    const [inbox, replies] = [inboxOf(me).unreadCount, mineOf(me).replyUnreadCount];
    return c.json({ ...DONE, inbox, replies, total: inbox + replies });
  });

  app.post('/api/mental/letters/read', async (c) => {
    const me = signedIn(c);
    const { scope } = await input(c);
    for (const one of letters) {
      if (scope === 'inbox' && one.to.includes(me.uid)) one.readBy.add(me.uid);
      if (scope === 'mine' && one.from === me.uid) one.seenAnswers = one.answers.length;
    }
    return c.json(DONE);
  });

  app.post('/api/mental/letters', async (c) => {
    const me = signedIn(c);
    const words = text((await input(c)).text).trim();
    if (me.minor.on) refuse(403, 'minor_blocked');
    mayTalk(world, me, 'message');
    if (words.length < 20) refuse(400, 'too_short');
    if (words.length > 300) refuse(400, 'too_long');
    const today = dayKey(world.now());
    const sent = letters.filter((one) => one.from === me.uid && dayKey(one.ts) === today);
    if (sent.length >= A_DAY) refuse(429, 'daily_limit');
    const willing = everybody.filter(
      (one) => one !== me && !one.minor.on && !one.banned && !one.blocked.includes(me.uid),
    );
    if (!willing.length) refuse(409, 'no_recipient');
    post(
      me.uid,
      willing.slice(0, RECIPIENTS).map((one) => one.uid),
      words,
    );
    return c.json(DONE);
  });

  app.post('/api/mental/letters/reply', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    const words = text(given.text).trim();
    const letter =
      letters.find((one) => one.id === text(given.letterId)) ?? refuse(404, 'not_found');
    if (!letter.to.includes(me.uid)) refuse(403, 'not_recipient');
    mayTalk(world, me, 'message');
    if (letter.answers.some(({ uid }) => uid === me.uid)) refuse(409, 'already_replied');
    if (!words) refuse(400, 'empty');
    if (words.length > 200) refuse(400, 'too_long');
    const answer = { uid: me.uid, text: words, ts: world.now() };
    letter.answers.push(answer);
    world.authors.set(nameOf(letter, answer), me.uid);
    return c.json(DONE);
  });
}

const LAST_BOWL =
  '你好。我家对面的面馆昨天关门了，老板把最后一碗多加了个蛋。想找个人说一声，就写给你了。';
