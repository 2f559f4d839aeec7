import { text } from '../src/core/base/read';
import { APPEAL_LABELS } from '../src/safety/standing/appeal/kinds';
import { type App, DONE, input, refuse, signedIn } from './http';
import { isSameThing, LONGEST_CONTENT } from './operator';
import type { Member, Report } from './records';
import { allowances, MOST_APPEALS, restrictionsOf } from './safety-record';
import type { World } from './world';

/** Reports, appeals, verification and the public counters of the security centre. */
export function safetyRoutes(app: App, world: World): void {
  app.post('/api/reports', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    const [type, targetId] = [text(given.kind), text(given.targetId)];
    if (!type || !targetId) refuse(400, '没有找到要举报的内容');
    const content = text(given.content).slice(0, LONGEST_CONTENT);
    const known = world.reports.some(
      (one) => one.byUid === me.uid && isSameThing(one, { type, targetId, content }),
    );
    if (known) refuse(409, '你已经举报过这条内容，正在审核');
    fileReport(world, me, {
      type,
      targetId,
      targetUid: text(given.targetUid),
      target: text(given.target),
      content,
      reason: text(given.reason),
      detail: text(given.detail).slice(0, 500),
    });
    return c.json(DONE);
  });

  app.get('/api/security/stats', (c) => {
    const open = world.reports.filter((one) => one.status === 'open').length;
    return c.json({
      ...DONE,
      registerBlocks: 1284,
      contentBlocks: 3671,
      waterArmyBans: 219,
      reports: 846 + world.reports.length,
      handled: 846 + world.reports.length - open,
      pendingReview: world.posts.filter((post) => post.reviewStatus === 'pending').length + open,
    });
  });

  app.get('/api/security/appeal', (c) => {
    const me = signedIn(c);
    const restrictions = restrictionsOf(world, me);
    return c.json({
      riskControl: me.riskControl,
      riskReview: me.riskReview,
      muted: me.muteUntil > world.now(),
      mutedUntil: me.muteUntil,
      restrictions,
      restrictItems: restrictions,
      appeals: allowances(me),
    });
  });

  app.post('/api/security/appeal', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    const type = text(given.type);
    if (type !== 'risk' && type !== 'mute' && type !== 'restrict') refuse(400, '请选择申诉类型');
    const appeal = me.appeals[type];
    if (text(given.reason).trim().length < 8) refuse(400, '请至少填写 8 个字的申诉说明');
    if (appeal.pending) refuse(409, '您已有正在审核的申诉，请勿重复提交');
    if (appeal.used >= MOST_APPEALS[type]) refuse(403, '本次处罚的申诉次数已用尽');
    appeal.used++;
    appeal.pending = true;
    fileReport(world, me, {
      type: `appeal-${type}`,
      targetId: me.uid,
      targetUid: me.uid,
      target: me.name,
      content: text(given.reason).slice(0, 500),
      detail: text(given.evidence).slice(0, 600),
      reason: APPEAL_LABELS[type],
    });
    return c.json(DONE);
  });

  app.post('/api/verify', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    if (text(given.reason).trim().length < 6) refuse(400, '请至少填写 6 个字的申请说明');
    const waiting = world.reports.some(
      (one) => one.type === 'verify' && one.byUid === me.uid && one.status === 'open',
    );
    if (waiting) refuse(409, '你的认证申请正在审核，请耐心等待');
    fileReport(world, me, {
      type: 'verify',
      targetId: me.uid,
      targetUid: me.uid,
      target: me.name,
      content: text(given.reason).slice(0, 500),
      detail: text(given.link).slice(0, 300),
      vType: given.vType === 'yellow' ? 'yellow' : 'blue',
      vSub: text(given.vSub).slice(0, 20),
    });
    return c.json(DONE);
  });

  app.post('/api/verify/revoke', (c) => {
    const me = signedIn(c);
    Object.assign(me, { vType: '', vSub: '', officialCert: false });
    return c.json(DONE);
  });
}

export function fileReport(world: World, by: Member, given: Partial<Report>): void {
  world.reports.push({
    id: world.nextId('r'),
    type: '',
    targetId: '',
    targetUid: '',
    target: '',
    content: '',
    reason: '',
    detail: '',
    byUid: by.uid,
    ts: world.now(),
    status: 'open',
    act: '',
    ...given,
  });
}
