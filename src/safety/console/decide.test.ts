import { beforeEach, expect, test } from 'vitest';
import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { readReport } from '../../core/readers/read-report';
import { newUi, ui } from '../../shell/state/ui';
import { parseAdminKey } from './decide';
import { decideHere } from './decide-here';
import { friendlyMailReason } from './message';
import { readOverview } from './overview';

beforeEach(() => {
  Store.data = null;
  Store.resetAccount();
  Object.assign(ui, newUi());
});

test.each([
  ['an id', '7', 'numbered'],
  ['the place of one without an id', '1', 'bare'],
  ['the place of another one: its own report has left the list', '0', undefined],
  ['nothing', '', undefined],
])('a card names its report by %s', (_, key, found) => {
  API.mode = 'remote';
  const reports = [{ id: '7', content: 'numbered' }, { content: 'bare' }];
  ui.adminCache = readOverview({ reports, users: [] });
  expect(parseAdminKey(key).report?.content).toBe(found);
});

test('the demonstration carries out what is decided', () => {
  API.mode = 'mock';
  const stored = Store.get();
  stored.users = { u2: { uid: 'u2', name: '竹里' } };
  const report = (fields: object) => {
    const made = readReport({ typeLabel: '评论', ...fields });
    if (!made) throw new Error('no report');
    stored.reports.push(made);
    return made;
  };
  const about = report({ id: 'r1', type: 'comment', content: '刷屏' });
  decideHere(about, 'mute0', 'u2');
  expect((stored.users.u2?.muteUntil ?? 0) - Date.now()).toBeGreaterThan(3649 * 86_400_000);
  expect(about).toMatchObject({ status: 'done', act: 'mute0' });
  expect(stored.mail[0]).toMatchObject({
    title: '举报处理结果：评论',
    body: '你提交的举报已处理。处置方式：永久禁言。被举报内容：刷屏',
  });

  decideHere(report({ id: 'r2', type: 'verify', vType: 'yellow' }), 'approveVerify', '');
  expect(stored.me).toMatchObject({ v: true, vType: 'yellow', vSub: '虚拟形象' });
  expect(stored.mail[0]?.body).toContain('黄V 个人认证');
});

test.each([
  ['', '写入失败'],
  ['用户不存在，写入中止', '账号不存在'],
  ['账号已注销', '该账号当前不可接收'],
  ['Disk full', '写入失败'],
  ['对方正忙', '对方正忙'],
])('an operator reads why a message did not arrive: "%s"', (reason, words) => {
  expect(friendlyMailReason(reason)).toBe(words);
});
