import { text } from '../src/core/base/read';
import { ACHIEVEMENTS } from '../src/core/rules/achievement-catalogue';
import { FALLBACK_CATALOG, FALLBACK_TITLES } from '../src/profiles/growth/decoration/catalogue';
import { levelOf } from './growth';
import { type App, input, refuse, signedIn } from './http';
import type { Member } from './records';
import type { World } from './world';

/** Frames and titles: what there is, what a member may wear, and what they wear. */
export function decorationRoutes(app: App, world: World): void {
  app.get('/api/frames', (c) => {
    const me = signedIn(c);
    const equipped = me.frame?.id ?? '';
    return c.json({ catalog: FALLBACK_CATALOG, owned: framesOf(world, me), equipped });
  });

  app.get('/api/titles', (c) => {
    const me = signedIn(c);
    const { key = '' } = me.title ?? {};
    return c.json({ catalog: titlesFor(me), owned: Object.keys(me.achieved), equipped: key });
  });

  app.post('/api/frames/equip', async (c) => {
    const me = signedIn(c);
    const id = text((await input(c)).id);
    const frame = FALLBACK_CATALOG.find((one) => one.id === id);
    if (!frame || !framesOf(world, me).includes(id)) refuse(403, '还没有解锁这个头像框');
    me.frame = { id, name: frame.name, style: frame.style };
    return c.json({ equipped: id });
  });

  app.post('/api/titles/equip', async (c) => {
    const me = signedIn(c);
    const key = text((await input(c)).key);
    const title = titlesFor(me).find((one) => one.id === key);
    if (!title || !Object.keys(me.achieved).includes(key)) refuse(403, '还没有解锁这个称号');
    me.title = { key, name: title.name };
    return c.json({ equipped: key });
  });
}

function framesOf(world: World, me: Member): string[] {
  const { lv } = levelOf(world, me);
  const given = me.frame ? [me.frame.id] : [];
  return ['default', ...(lv >= 2 ? ['lv2'] : []), ...(lv >= 4 ? ['lv4'] : []), ...given];
}

/** Whoever has reached something rare sees its title beside the common ones. */
function titlesFor({ achieved }: Member): { id: string; name: string; condition: string }[] {
  const rare = ACHIEVEMENTS.filter(
    ({ key }) => achieved[key] && !FALLBACK_TITLES.some((one) => one.id === key),
  );
  return [
    ...FALLBACK_TITLES,
    ...rare.map(({ key, name, desc }) => ({ id: key, name, condition: desc })),
  ];
}
