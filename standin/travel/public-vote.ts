import { getCookie, setCookie } from 'hono/cookie';
import { html } from 'hono/html';
import { text } from '../../src/core/base/read';
import type { App } from '../http';
import type { World } from '../world';
import { ENDS_AT, standings } from './votes';

const VOTES_A_DEVICE = 3;

/**
 * The page behind a shared link: whoever opens it votes without an account. The returned function tells how
 * many devices a link has reached.
 */
export function publicVote(
  app: App,
  { world, given }: { world: World; given: Map<string, number> },
): (token: string) => number {
  const guests = new Map<string, Set<string>>();
  const cast = new Map<string, number>();
  const leftOf = (device: string) => VOTES_A_DEVICE - (cast.get(device) ?? 0);

  app.on(['GET', 'POST'], '/travel-vote', async (c) => {
    const token = c.req.query('travel_token') ?? '';
    const device = getCookie(c, 'travel_device') ?? world.nextId('guest');
    setCookie(c, 'travel_device', device, { httpOnly: true, sameSite: 'Lax' });
    guests.set(token, (guests.get(token) ?? new Set()).add(device));
    const isOpen = world.now() < ENDS_AT;
    const regions = standings(given, world.now());
    if (c.req.method === 'POST') {
      const code = text((await c.req.parseBody()).code);
      if (isOpen && leftOf(device) > 0 && regions.some((region) => region.code === code)) {
        cast.set(device, (cast.get(device) ?? 0) + 1);
        given.set(code, (given.get(code) ?? 0) + 1);
      }
      return c.redirect(c.req.url, 303);
    }
    const left = isOpen ? leftOf(device) : 0;
    return c.html(html`<!doctype html>
      <html lang="zh-CN">
        <meta charset="utf-8">
        <meta name="viewport" content="width=device-width">
        <title>跟着芷歌去旅行</title>
        <style>
          body { max-width: 420px; margin: 24px auto; padding: 0 20px; background: #F7F3EA; font: 16px/1.6 sans-serif; }
          button { display: flex; justify-content: space-between; width: 100%; margin: 8px 0; padding: 12px; font: inherit; }
        </style>
        <h1>跟着芷歌去旅行</h1>
        <p>${isOpen ? `这台设备还能投 ${left} 票` : '投票已结束，感谢参与'}</p>
        <form method="post">
          ${regions.map(
            ({ code, name, votes }) =>
              html`<button name="code" value="${code}" ${left ? '' : 'disabled'}><b>${name}</b>${votes} 票</button>`,
          )}
        </form>
      </html>`);
  });
  return (token) => (token ? (guests.get(token)?.size ?? 0) : 0);
}
