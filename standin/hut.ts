import { number, record, text } from '../src/core/base/read';
import { DAY, dayKey, HOUR } from './days';
import { type App, DONE, input, refuse, signedIn } from './http';
import { keepFile } from './media';
import type { Member, Talk } from './records';
import type { World } from './world';

const A_DAY = 30;
const EXTRA = { price: 30, amount: 15 };

/** The singer's hut: its saved state, and the chat in which a few set lines stand in for the model. */
export function hutRoutes(app: App, world: World): void {
  /** Days on which a member bought the extra batch, as "uid day". */
  const bought = new Set<string>();
  const today = (me: Member) => `${me.uid} ${dayKey(world.now())}`;

  const quota = (me: Member) => {
    const purchasedToday = bought.has(today(me));
    const bonus = purchasedToday ? EXTRA.amount : 0;
    const used = me.talks.filter(
      (talk) => talk.r === 'u' && dayKey(talk.ts) === dayKey(world.now()),
    ).length;
    const limit = A_DAY + bonus;
    return {
      usage: { today: used, limit, remaining: Math.max(0, limit - used) },
      extra: { purchasedToday, bonus, ...EXTRA },
    };
  };
  const answer = (me: Member, parts: string[], more: Partial<Talk> = {}) => {
    const reply = parts.join('\n');
    me.talks.push({ r: 'a', text: reply, parts, ts: world.now(), ...more });
    return { parts, reply };
  };

  app.get('/api/zhiri/state', (c) => c.json({ state: signedIn(c).hut }));

  app.post('/api/zhiri/state', async (c) => {
    signedIn(c).hut = (await input(c)).state ?? null;
    return c.json(DONE);
  });

  app.get('/api/weather', (c) => {
    const [lat, lon] = [number(c.req.query('lat'), 999), number(c.req.query('lon'), 999)];
    if (Math.abs(lat) > 90 || Math.abs(lon) > 180) refuse(400, '位置不正确');
    return c.json(weatherAt(lat, lon, world.now()));
  });

  app.get('/api/ai/status', (c) => {
    const me = signedIn(c);
    const restricted = me.muteUntil > world.now();
    const forMinors = me.minor.on ? '未成年人模式下，微聊暂时关闭' : '';
    return c.json({
      enabled: true,
      configured: true,
      restricted,
      reason: restricted ? '账号禁言期间，微聊暂时关闭' : forMinors,
      until: restricted ? me.muteUntil : 0,
      eligible: !restricted && !me.banned && !me.minor.on,
      ...quota(me),
    });
  });

  app.get('/api/ai/history', (c) => c.json({ messages: signedIn(c).talks.slice(-40) }));

  app.post('/api/ai/chat', async (c) => {
    const me = signedIn(c);
    const { message, ctx, image } = await input(c);
    const words = text(message).trim().slice(0, 500);
    if (!words && !image) refuse(400, '先写点什么吧');
    if (quota(me).usage.remaining === 0) refuse(403, '今天的次数已经用完了，明天再来吧');
    const [, picture = ''] = text(image).split('base64,');
    const address = picture && keepFile(world, Buffer.from(picture, 'base64'));
    me.talks.push({ r: 'u', text: words, image: address, ts: world.now() });
    const said = answer(me, partsFor(words, record(ctx), Boolean(address)));
    return c.json({ ...said, ...quota(me), image: address });
  });

  app.post('/api/ai/proactive', async (c) => {
    const me = signedIn(c);
    const { name, weather } = record((await input(c)).ctx);
    const last = me.talks.at(-1);
    if (last && dayKey(last.ts) === dayKey(world.now())) return c.json({ skipped: true });
    const who = text(name, '小伙伴');
    return c.json(
      answer(me, [`${who}，你来啦。`, `${text(weather, '外面安安静静')}。我刚把窗打开。`], {
        proactive: true,
      }),
    );
  });

  app.post('/api/ai/buy-extra', (c) => {
    const me = signedIn(c);
    if (bought.has(today(me))) refuse(409, '今天已经购买过一次了');
    bought.add(today(me));
    return c.json(quota(me));
  });
}

const CITIES = [
  { lat: 30.3, lon: 120.2, city: '杭州市', province: '浙江省', district: '西湖区' },
  { lat: 39.9, lon: 116.4, city: '北京市', province: '北京市', district: '东城区' },
  { lat: 22.5, lon: 114.1, city: '深圳市', province: '广东省', district: '福田区' },
  { lat: 43.8, lon: 87.6, city: '乌鲁木齐市', province: '新疆维吾尔自治区', district: '天山区' },
] as const;

/** Words, the international weather code, and the temperature at noon. */
const SKIES = [
  ['晴', 0, 21],
  ['小雨', 61, 16],
  ['多云', 2, 19],
  ['雾', 45, 12],
  ['小雪', 71, -1],
  ['阴', 3, 14],
] as const;

/** The nearest city that we know, and another sky every day. */
function weatherAt(lat: number, lon: number, now: number) {
  const away = (place: (typeof CITIES)[number]) => Math.hypot(place.lat - lat, place.lon - lon);
  const [place] = [...CITIES].sort((a, b) => away(a) - away(b));
  const day = Math.floor((now + 8 * HOUR) / DAY);
  const [words, code, noon] = SKIES[day % SKIES.length] ?? SKIES[0];
  const hour = new Date(now + 8 * HOUR).getUTCHours();
  const temp = noon - Math.abs(hour - 13) * 0.6;
  const { city, province, district } = place ?? CITIES[0];
  const weather = { text: words, code, temp, isDay: hour > 5 && hour < 19 };
  return { city, province, district, weather };
}

function partsFor(words: string, ctx: Readonly<Record<string, unknown>>, picture: boolean) {
  const name = text(ctx.name, '小伙伴');
  if (picture) return ['我看到图了。', '这个颜色，让我想起湖边的早晨。'];
  if (/吃|饿|饭/.test(words)) {
    return [text(ctx.meals, '今天的饭我都记着呢。'), `${name}，你也要好好吃饭。`];
  }
  if (/晚安|睡/.test(words)) return ['晚安。', '灯我来关，你先睡。'];
  if (/天气|下雨|冷/.test(words)) {
    return [`我这边${text(ctx.weather, '天气很好')}。`, '出门前看一眼天，耳机别忘了。'];
  }
  if (/[？?吗呢]$/.test(words)) return ['让我想一想……', '这个我也说不准。你先说说，你怎么想？'];
  return words.length > 30
    ? ['嗯，我一句一句听完了。', `${name}，谢谢你把这些告诉我。`]
    : ['我在听。', '然后呢？'];
}
