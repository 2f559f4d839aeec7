import { text } from '../src/core/read';
import { type App, DONE, input, refuse } from './http';
import { decide } from './operator';
import type { World } from './world';

/** The operators' console. Its password is made anew for every start and shown on /standin. */
export function adminRoutes(app: App, world: World): void {
  app.use('/api/admin/*', async (c, next) => {
    if (c.req.header('x-admin-pass') !== world.adminPass) refuse(401, '管理员口令不正确');
    await next();
  });

  app.post('/api/admin/action', async (c) => {
    const given = await input(c);
    decide(world, text(given.action), { reportId: text(given.reportId), uid: text(given.uid) });
    return c.json(DONE);
  });
}
