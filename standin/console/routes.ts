import { record, text } from '../../src/core/base/read';
import { type App, DONE, input, refuse } from '../http';
import { decide } from '../operator';
import type { World } from '../world';
import { broadcast } from './message';
import { minorsRoutes } from './minors';
import { overviewOf } from './overview';
import { pinReset } from './pin-reset';
import { decideOnRadio, isAboutRadio } from './radio';

/** The operators' console. Its password is made anew for every start and shown on /standin. */
export function adminRoutes(app: App, world: World): void {
  app.use('/api/admin/*', async (c, next) => {
    if (c.req.header('x-admin-pass') !== world.adminPass) refuse(401, '管理员口令不正确');
    await next();
  });

  app.get('/api/admin/overview', (c) => c.json(overviewOf(world)));

  const pins = pinReset(world);
  app.post('/api/admin/action', async (c) => {
    const given = await input(c);
    const action = text(given.action);
    if (action === 'minorPrepare') return c.json(pins.prepare(given));
    if (action === 'minorReset') return c.json(pins.reset(given));
    if (isAboutRadio(action)) decideOnRadio(world, given);
    else decide(world, action, { reportId: text(given.reportId), uid: text(given.uid) });
    return c.json(DONE);
  });

  app.post('/api/admin/message', async (c) => c.json(broadcast(world, record(await input(c)))));
  minorsRoutes(app, world);
}
