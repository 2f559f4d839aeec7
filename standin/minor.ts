import { text } from '../src/core/base/read';
import { type App, DONE, input, signedIn } from './http';
import type { Member } from './records';
import type { World } from './world';

const PIN = /^\d{6}$/;

/** The protection mode reads its refusals from the `error` of a good reply. */
export function minorRoutes(app: App, world: World): void {
  app.get('/api/minor/state', (c) => {
    const me = signedIn(c);
    const { on, pwd, forced, forcedAt, forceReason, appealCount, appealStatus } = me.minor;
    return c.json({
      on,
      hasPwd: pwd !== '',
      email: me.securityEmail,
      forced,
      forcedAt,
      forceReason,
      appealCount,
      appealStatus,
      canAppeal: forced && appealStatus !== 'pending' && appealCount < 2,
    });
  });

  app.post('/api/minor/enable', async (c) => {
    const { minor } = signedIn(c);
    const pwd = text((await input(c)).pwd);
    if (!PIN.test(pwd)) return c.json({ error: '保护密码需为 6 位数字' });
    if (!minor.on) Object.assign(minor, { on: true, pwd, since: world.now() });
    return c.json(DONE);
  });

  app.post('/api/minor/disable', async (c) => {
    const { minor } = signedIn(c);
    if (minor.forced) return c.json({ error: '该模式由平台强制开启，不能自行退出' });
    if (text((await input(c)).pwd) !== minor.pwd) return c.json({ error: '保护密码不正确' });
    Object.assign(minor, { on: false, pwd: '' });
    return c.json(DONE);
  });

  app.post('/api/minor/pwd', async (c) => {
    const { minor } = signedIn(c);
    const given = await input(c);
    if (text(given.oldPwd) !== minor.pwd) return c.json({ error: '原保护密码不正确' });
    if (!PIN.test(text(given.newPwd))) return c.json({ error: '新保护密码需为 6 位数字' });
    minor.pwd = text(given.newPwd);
    return c.json(DONE);
  });

  app.post('/api/minor/appeal', async (c) => {
    const { minor } = signedIn(c);
    const appealText = text((await input(c)).text).trim();
    if (!minor.forced) return c.json({ error: '当前账号不是平台强制模式，无需申诉' });
    if (minor.appealStatus === 'pending') return c.json({ error: '申诉正在审核，请等待处理结果' });
    if (minor.appealCount >= 2) return c.json({ error: '已提交过两次申诉，不能再次提交' });
    if (appealText.length < 10) return c.json({ error: '申诉说明至少写 10 个字' });
    const appealCount = minor.appealCount + 1;
    Object.assign(minor, {
      appealCount,
      appealText,
      appealAt: world.now(),
      appealStatus: 'pending',
    });
    return c.json(DONE);
  });
}

/** The platform switches the mode on, or lifts it. */
export function forceMinorMode(world: World, member: Member, on: boolean, reason = ''): void {
  Object.assign(member.minor, {
    on,
    forced: on,
    forcedAt: on ? world.now() : 0,
    forceReason: on ? reason : '',
    appealStatus: 'none',
  });
  world.streams.push([member.uid], { type: 'minorForce', forced: on });
}
