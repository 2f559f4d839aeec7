import { beforeEach, expect, test, vi } from 'vitest';
import { Store } from '../../core/document/store';
import { ui } from '../state/ui';
import { applyMe } from './account';
import { streakFromCheckinDays } from './checkin-streak';

// Nobody waits for the notices that an account raises later.
vi.useFakeTimers({ toFake: ['setTimeout'] });

beforeEach(() => {
  Store.data = null;
  Store.resetAccount();
});

const me = () => Store.get().me;

test.each<[string, string[], string | undefined, number]>([
  ['three days, then a gap', ['2026-1-1', '2026-1-3', '2026-1-4', '2026-1-5'], '2026-1-5', 3],
  ['over the end of a leap February', ['2028-2-28', '2028-2-29', '2028-3-1'], '2028-3-1', 3],
  ['the last day is not listed', ['2026-1-4'], '2026-1-5', 0],
  ['no list', [], '2026-1-5', 0],
  ['no last day', ['2026-1-5'], undefined, 0],
  ['unreadable', ['gestern'], 'gestern', 0],
])('the streak of check-in days: %s', (_, checkinDays, lastCheckin, run) => {
  expect(streakFromCheckinDays({ checkinDays, ...(lastCheckin && { lastCheckin }) })).toBe(run);
});

test('a streak that the server counts too low follows its own list of days', () => {
  const days = ['2026-1-1', '2026-1-2', '2026-1-3', '2026-1-4', '2026-1-5'];
  applyMe({ uid: '1', streak: 1, streakBest: 3, checkinDays: days, lastCheckin: '2026-1-5' });
  expect(me()).toMatchObject({ streak: 5, streakBest: 5 });
  applyMe({ uid: '1', streak: 7 });
  expect(me()).toMatchObject({ streak: 7, checkinDays: days });

  const on = (serverDay: string) => {
    applyMe({ uid: '1', streak: 0, checkinDays: days, lastCheckin: '2026-1-5', serverDay });
    return me().streak;
  };
  expect(['2026-1-5', '2026-1-6', '2026-1-7', '2026-2-1'].map(on)).toEqual([5, 5, 0, 0]);
  expect(me().streakBest).toBe(7);
});

test('a score of 0 is a score, and no score is 0 beside a clean record', () => {
  applyMe({ uid: '1' });
  expect(me()).toMatchObject({ securityScore: 0, lowScore: true, security: { score: 100 } });
  applyMe({ uid: '1', security: { score: 90, level: '良好' } });
  expect(me()).toMatchObject({ securityScore: 90, lowScore: false, securityLevel: '良好' });
  applyMe({ uid: '1', security: { score: 0 }, securityScore: 80 });
  expect(me()).toMatchObject({ securityScore: 0, lowScore: true });
});

test('what a reply lacks stays, is emptied or takes its default, each as agreed', () => {
  const full = {
    ...{ uid: '1', name: '小岚', code: '200001', bio: '听海', photo: '/media/i_1', xp: 30, lv: 4 },
    ...{ levelOverride: 6, frame: { id: 'f1' }, title: 'star', today: '2026-1-5', flowers: 9 },
    ...{ nameQuota: 5, inviteCode: 'ABC', birthdayAge: 20, muteUntil: Date.now() + 60_000 },
    ...{ riskControl: { caseId: 'k1' }, checkinToday: true, bgQuota: 4 },
  };
  applyMe(full);
  expect(me()).toMatchObject({ muted: true, serverDay: '2026-1-5', bgQuota: 4 });
  const { muteUntil } = me();
  applyMe({ uid: '1', name: '小岚', code: '200001', levelOverride: null, bio: '' });
  expect(me()).toMatchObject({
    ...{
      bio: '',
      xp: 30,
      lv: 4,
      levelOverride: 6,
      frame: { id: 'f1' },
      title: { key: 'star' },
    },
    ...{
      flowers: 9,
      inviteCode: 'ABC',
      birthdayAge: 20,
      muteUntil,
      muted: true,
      serverDay: '2026-1-5',
    },
    ...{
      checkinToday: true,
      photo: '',
      nameQuota: 2,
      avatarQuota: 3,
      vType: 'blue',
      riskControl: null,
    },
  });
  applyMe({ uid: '1', frame: null, title: '', birthdayAge: null });
  expect(me()).toMatchObject({ frame: null, title: null, birthdayAge: 0 });
});

test('long lists are cut where they grow', () => {
  const list = (length: number) => Array.from({ length }, (_, i) => ({ uid: `u${i}`, amount: i }));
  const days = list(45).map(({ uid }) => uid);
  applyMe({
    uid: '1',
    myReports: list(80),
    checkinDays: days,
    xpLog: list(80),
    followNotices: list(30),
  });
  expect(me().myReports).toHaveLength(60);
  expect(me().checkinDays).toEqual(days.slice(-30));
  expect(me().xpLog?.map(({ amount }) => amount)).toEqual(list(50).map(({ amount }) => amount));
  expect(me().followNotices?.map(({ uid }) => uid)).toEqual(days.slice(10, 30));
});

test('friends and followers are listed once and without the account itself', () => {
  applyMe({
    uid: 'u1',
    following: ['u2', { uid: 'u3' }, 'u2', 'u1', ''],
    followers: [{ uid: 'u3' }, {}],
    friends: ['u3'],
  });
  expect(ui).toMatchObject({ following: ['u2', 'u3'], followers: ['u3'], mutual: ['u3'] });
  expect(Store.get()).toMatchObject({ following: ['u2', 'u3'], friends: ['u3'] });
  applyMe({ uid: 'u1' });
  expect(ui).toMatchObject({ following: [], mutual: [], mutualCount: 0 });
});

test("the account's own profile among the members follows, under either form of its uid", () => {
  Store.get().users['7'] = { uid: '7', name: '旧名', gender: 'f', lowScore: true };
  applyMe({ uid: 'u7', name: '新名', securityScore: 95 });
  const { users } = Store.get();
  expect(users.u7).toMatchObject({ uid: 'u7', name: '新名', securityScore: 95 });
  expect(users['7']).toMatchObject({ uid: '7', name: '新名', gender: 'f', lowScore: false });
});

test('a risk case is announced once, and anew after it was closed', () => {
  vi.useFakeTimers();
  const announced = (fields: object) => {
    applyMe({ uid: '1', ...fields });
    return vi.getTimerCount();
  };
  const control = { caseId: 'k1' };
  const before = vi.getTimerCount();
  expect(announced({ riskControl: control, riskReview: { caseId: 'r1' } })).toBe(before + 1);
  expect(announced({ riskControl: control })).toBe(before + 1);
  expect(announced({ riskControl: { ...control, active: false } })).toBe(before + 1);
  expect(me().riskNoticeKey).toBe('');
  expect(announced({ riskControl: control })).toBe(before + 2);
  vi.useRealTimers();
});
