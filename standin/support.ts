import { text } from '../src/core/base/read';
import { dayKey } from './days';
import { levelOf } from './growth';
import { type App, DONE, input, refuse, signedIn } from './http';
import type { World } from './world';

const MOST_INVITED = 3;

/** Invitations, thanks and feedback: what the welfare page sends. */
export function supportRoutes(app: App, world: World): void {
  app.get('/api/invite', (c) => {
    const me = signedIn(c);
    const inviter = me.invitedBy && world.members.get(me.invitedBy.uid);
    const invited = [...world.members.values()].filter((one) => one.invitedBy?.uid === me.uid);
    const counted = invited.filter((one) => one.invitedBy?.status !== 'rejected');
    return c.json({
      ...DONE,
      code: me.inviteCode,
      inviteCodeUsed: inviter ? inviter.inviteCode : '',
      ...(inviter
        ? { bound: { inviterName: inviter.name, status: me.invitedBy?.status ?? 'pending' } }
        : {}),
      used: counted.length,
      records: invited.map((one) => {
        const { lv, levelName } = levelOf(world, one);
        return {
          inviteeName: one.name,
          inviteePhoto: one.photo,
          inviteeLevel: lv,
          inviteeLevelName: levelName,
          status: one.invitedBy?.status,
        };
      }),
    });
  });

  app.post('/api/invite/submit', async (c) => {
    const me = signedIn(c);
    const code = text((await input(c)).code)
      .trim()
      .toUpperCase();
    const members = [...world.members.values()];
    const inviter = members.find((one) => one.inviteCode === code);
    if (!inviter) return c.json({ error: '没有找到这个邀请码' });
    if (inviter === me) return c.json({ error: '不能填写自己的邀请码' });
    if (me.invitedBy) return c.json({ error: '一个账号只能绑定一个邀请人' });
    if (dayKey(me.joined) !== dayKey(world.now())) {
      return c.json({ error: '只有注册当天的新账号可以填写邀请码' });
    }
    const used = members.filter(
      ({ invitedBy }) => invitedBy?.uid === inviter.uid && invitedBy.status !== 'rejected',
    );
    if (used.length >= MOST_INVITED) return c.json({ error: '对方的邀请名额已用完' });
    me.invitedBy = { uid: inviter.uid, status: 'pending', ts: world.now() };
    return c.json(DONE);
  });

  app.post('/api/support', async (c) => {
    signedIn(c);
    const given = await input(c);
    if ('text' in given && text(given.text).trim().length < 2) refuse(400, '请再多写几个字');
    return c.json(DONE);
  });
}
