import { text } from '../src/core/base/read';
import { type App, DONE, input, refuse, signedIn } from './http';
import { ownMedia } from './posts';
import type { World } from './world';

/** So many reports take a sticker out of the pool until it is reviewed again. */
const TOO_MANY = 3;

export function stickerRoutes(app: App, world: World): void {
  app.get('/api/stickers', (c) => {
    const me = signedIn(c);
    const approved = world.stickers.filter((one) => one.status === 'approved');
    return c.json({
      list: approved.map(({ id, url, name, animated }) => ({ id, url, name, animated })),
      mine: world.stickers
        .filter((one) => one.uid === me.uid)
        .map(({ url, status }) => ({ url, status })),
    });
  });

  app.post('/api/stickers', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    const url = ownMedia(given.url) || refuse(400, '表情图片还没有上传');
    world.stickers.push({
      id: world.nextId('s'),
      uid: me.uid,
      url,
      name: text(given.name).slice(0, 16) || '我的表情',
      animated: given.animated === true,
      status: 'pending',
      reports: [],
    });
    return c.json({ message: '已提交审核，通过后会出现在公共表情池' });
  });

  app.post('/api/stickers/report', async (c) => {
    const me = signedIn(c);
    const id = text((await input(c)).id);
    const sticker = world.stickers.find((one) => one.id === id) ?? refuse(404, '这个表情已下架');
    if (sticker.reports.includes(me.uid)) refuse(409, '你已经举报过这个表情');
    sticker.reports.push(me.uid);
    if (sticker.reports.length >= TOO_MANY) sticker.status = 'pending';
    return c.json(DONE);
  });
}
