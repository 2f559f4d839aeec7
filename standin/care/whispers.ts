import { text } from '../../src/core/base/read';
import { dayKey, HOUR, MIN } from '../days';
import { type App, DONE, input, refuse, signedIn } from '../http';
import type { Member } from '../records';
import type { World } from '../world';

const A_DAY = 3;
const LONGEST = 200;

interface Whisper {
  id: string;
  text: string;
  ts: number;
  /** Kept for reports; nobody is shown it. */
  uid: string;
  /** Written under protection: nobody else ever reads it. */
  isMinors: boolean;
  likes: Set<string>;
  /** Likes of members who are not modelled one by one. */
  crowd: number;
}

export function whisperRoutes(app: App, world: World) {
  const whispers: Whisper[] = [
    ['今天把拖了两周的邮件回了，只有三行，手还是抖的。', 12 * MIN, 18] as const,
    ['楼下的猫认得我了，隔着马路也会跑过来。', 2 * HOUR, 31] as const,
  ].map(([words, ago, crowd]) => ({
    id: world.nextId('th'),
    text: words,
    ts: world.now() - ago,
    uid: '',
    isMinors: false,
    likes: new Set(),
    crowd,
  }));
  const shown = ({ id, text: words, ts, likes, crowd }: Whisper, me: Member) => ({
    id,
    text: words,
    ts,
    likes: likes.size + crowd,
    liked: likes.has(me.uid),
  });
  const shownTo = (me: Member) =>
    whispers.filter(
      ({ uid, isMinors }) => uid === me.uid || !(isMinors || world.members.get(uid)?.minor.on),
    );
  const named = (me: Member, id: unknown) =>
    shownTo(me).find((one) => one.id === text(id)) ?? refuse(404, 'not_found');

  app.post('/api/mental/treehole', async (c) => {
    const me = signedIn(c);
    const words = text((await input(c)).text).trim();
    if (!words) refuse(400, 'empty');
    if (words.length > LONGEST) refuse(400, 'too_long');
    const today = dayKey(world.now());
    const own = whispers.filter((one) => one.uid === me.uid && dayKey(one.ts) === today);
    if (own.length >= A_DAY) refuse(429, 'quota');
    const whisper: Whisper = {
      id: world.nextId('th'),
      text: words,
      ts: world.now(),
      uid: me.uid,
      isMinors: me.minor.on,
      likes: new Set(),
      crowd: 0,
    };
    whispers.unshift(whisper);
    world.authors.set(whisper.id, me.uid);
    return c.json({ ...DONE, msg: shown(whisper, me) });
  });

  app.post('/api/mental/treehole/like', async (c) => {
    const me = signedIn(c);
    const whisper = named(me, (await input(c)).id);
    if (!whisper.likes.delete(me.uid)) whisper.likes.add(me.uid);
    return c.json({ ...DONE, likes: shown(whisper, me).likes });
  });

  app.post('/api/mental/treehole/delete', async (c) => {
    const me = signedIn(c);
    const whisper = named(me, (await input(c)).id);
    if (whisper.uid !== me.uid) refuse(403, 'not_owner');
    whispers.splice(whispers.indexOf(whisper), 1);
    return c.json(DONE);
  });

  return { treeholeFor: (me: Member) => shownTo(me).map((one) => shown(one, me)) };
}
