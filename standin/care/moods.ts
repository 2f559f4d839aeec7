import { number, text } from '../../src/core/base/read';
import { DAY, HOUR } from '../days';
import { type App, DONE, input, refuse, signedIn } from '../http';
import type { Member } from '../records';
import type { World } from '../world';

interface Mood {
  date: string;
  value: number;
  note: string;
  ts: number;
  recorded: true;
}

/** 2026-01-05, in Chinese time. */
function dateKey(ts: number): string {
  return new Date(ts + 8 * HOUR).toISOString().slice(0, 10);
}

export function moodRoutes(app: App, world: World) {
  const moods = new Map<Member, Map<string, Mood>>();
  const moodsOf = (member: Member) => {
    const own = moods.get(member) ?? new Map<string, Mood>();
    moods.set(member, own);
    return own;
  };
  const courseOf = (member: Member) => {
    const own = moodsOf(member);
    const day = (ago: number) => dateKey(world.now() - ago * DAY);
    let streak = own.has(day(0)) ? 1 : 0;
    while (own.has(day(streak || 1)) && streak < 999) streak++;
    const week = [6, 5, 4, 3, 2, 1, 0].flatMap((ago) => own.get(day(ago)) ?? []);
    return { streak, week };
  };

  app.post('/api/mental/mood', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    const [value, date, note] = [number(given.value), text(given.date), text(given.note)];
    if (date !== dateKey(world.now())) refuse(400, 'not_today');
    if (![1, 2, 3, 4, 5].includes(value)) refuse(400, 'empty');
    if (note.length > 50) refuse(400, 'too_long');
    moodsOf(me).set(date, { date, value, note, ts: world.now(), recorded: true });
    return c.json({ ...DONE, ...courseOf(me) });
  });

  app.post('/api/mental/mood/clear', (c) => {
    moods.delete(signedIn(c));
    return c.json(DONE);
  });

  return { courseOf, todayOf: (member: Member) => moodsOf(member).get(dateKey(world.now())) ?? {} };
}
