import type { Context } from 'hono';
import { number, text } from '../src/core/base/read';
import { type App, DONE, type Env, input, refuse, signedIn } from './http';
import { mayTalk } from './penalties';
import type { Member } from './records';
import type { World } from './world';

/** One radio for all phones: they follow it, and no phone changes where it is. */
export interface Radio {
  queue: Song[];
  index: number;
  playing: boolean;
  /** Seconds into the song at `at`. */
  position: number;
  at: number;
  updatedAt: number;
  /** Rises with every change, the next song included. */
  version: number;
  /** What each phone has been told, and when it asked last. */
  phones: Map<string, { version: number; times: number; at: number }>;
  messages: ChatLine[];
  reports: object[];
}

interface Song {
  id: string;
  title: string;
  by: string;
  uid: string;
  url: string;
  duration: number;
}

interface ChatLine {
  id: string;
  uid: string;
  name: string;
  text: string;
  ts: number;
  photo: string;
  avatar: number;
}

/** The songs of the hours come with the app: the radio only says how far they are. */
const HOURS: readonly (readonly [hour: string, title: string, duration: number])[] = [
  ['morning', '雾里有人吹笛', 76.042],
  ['noon', '渡口的灯', 76.539],
  ['afternoon', '潮信', 73.038],
  ['dusk', '缺口杯子', 78.028],
  ['night', '第十七小节', 78.028],
];

export function newRadio(now: number): Radio {
  const queue = HOURS.map(([hour, title, duration]) => {
    const id = `sv-v2-${hour}`;
    return { id, title, by: '檀芷歌', uid: 'official', url: '', duration };
  });
  return {
    queue,
    index: 0,
    playing: true,
    position: 0,
    at: now,
    updatedAt: now,
    version: 1,
    phones: new Map(),
    messages: [],
    reports: [],
  };
}

/** Lets the radio play up to this moment. */
function roll(radio: Radio, now: number): void {
  if (!radio.playing) return;
  radio.position += (now - radio.at) / 1000;
  radio.at = now;
  let duration = radio.queue[radio.index]?.duration ?? 0;
  while (duration && radio.position >= duration) {
    radio.position -= duration;
    radio.index = (radio.index + 1) % radio.queue.length;
    radio.version++;
    duration = radio.queue[radio.index]?.duration ?? 0;
  }
}

/** For operators and tests: where the radio goes on. */
export function changeRadio(
  world: World,
  change: Partial<Pick<Radio, 'queue' | 'index' | 'playing' | 'position'>>,
): void {
  const { radio } = world;
  const now = world.now();
  roll(radio, now);
  Object.assign(radio, { at: now, updatedAt: now }, change);
  radio.version++;
}

/** A phone that has been silent for so long has forgotten what it was told. */
const FORGETS = 4000;
const GONE = 12_000;
/** Answers get lost, so each change is told twice. */
const TOLD = 2;

export function radioRoutes(app: App, world: World): void {
  const { radio, streams } = world;
  const { open } = streams;
  // Every page opens a stream when it begins, and knows nothing then.
  streams.open = (uid, token) => {
    radio.phones.delete(`Bearer ${token}`);
    return open(uid, token);
  };

  app.get('/api/listen/state', (c) => {
    const now = world.now();
    roll(radio, now);
    const phone = c.req.header('Authorization') || c.req.header('X-Device-Id') || '';
    const known = radio.phones.get(phone);
    const isKnown = known?.version === radio.version && now - known.at < FORGETS;
    const times = isKnown ? known.times + 1 : 1;
    radio.phones.set(phone, { version: radio.version, times, at: now });
    const listeners = [...radio.phones.values()].filter(({ at }) => now - at < GONE).length;
    if (times > TOLD) return c.json({ listeners });
    const { queue, index, playing, position, updatedAt } = radio;
    return c.json({ queue, index, playing, position, updatedAt, listeners });
  });

  app.post('/api/listen/add', async (c) => {
    const me = allowed(c, world);
    const given = await input(c);
    const duration = number(given.duration);
    const url = text(given.url);
    if (!/^\/media\/[\w.-]+$/.test(url)) refuse(400, '没有收到这首歌，请重新选择');
    if (!(duration > 0 && duration <= 361)) refuse(400, '歌曲不能超过 6 分钟');
    const title = text(given.title).slice(0, 28);
    const song = { id: world.nextId('q'), title, by: me.name, uid: me.uid, url, duration };
    changeRadio(world, { queue: [...radio.queue, song] });
    return c.json(DONE);
  });

  app.get('/api/listen/messages', (c) => c.json({ messages: radio.messages.slice(-50) }));

  app.post('/api/listen/message', async (c) => {
    const { uid, name, photo, avatar } = allowed(c, world);
    const words = text((await input(c)).text)
      .trim()
      .slice(0, 80);
    if (!words) refuse(400, '说点什么再发送');
    const message = { id: world.nextId('lm'), uid, name, text: words, ts: world.now() };
    radio.messages.push({ ...message, photo, avatar });
    return c.json({ message: radio.messages.at(-1) });
  });

  app.post('/api/listen/report', async (c) => {
    signedIn(c);
    const ts = world.now();
    radio.reports.push({ ...(await input(c)), id: world.nextId('lr'), ts, status: 'open' });
    return c.json(DONE);
  });
}

function allowed(c: Context<Env>, world: World): Member {
  const me = signedIn(c);
  if (me.minor.on) refuse(403, '未成年人模式下不能点歌和聊天');
  mayTalk(world, me, 'message');
  return me;
}
