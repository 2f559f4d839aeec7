import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { blankMessage, blankPost } from '../base/blank';
import type { Post } from '../records';
import { seed } from './demo-seed';
import { emptySeed } from './seed';
import { Store } from './store';

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-12-31T23:50:00') });
  Store.data = seed();
});
afterEach(() => {
  vi.runAllTimers();
  vi.useRealTimers();
});

test('the demonstration is whole, and each one its own', () => {
  const { chats, users, settings } = seed();
  for (const chat of chats) expect(chat.updatedAt, chat.name).toBe(chat.messages.at(-1)?.ts);
  for (const { messages } of chats) {
    expect(messages).toEqual(messages.toSorted((a, b) => a.ts - b.ts));
    for (const { uid } of messages) expect(['me', 'sys', ...Object.keys(users)]).toContain(uid);
  }
  expect(Store.unreadTotal()).toBe(4);

  chats.length = 0;
  settings.notify = false;
  expect(seed()).toMatchObject({ chats: { length: 7 }, settings: { notify: true } });
  expect(emptySeed()).toMatchObject({ users: {}, chats: [], posts: [], mail: [], followers: [] });
});

test('a member is found with and without the u, and is never nobody', () => {
  Object.assign(Store.get().users, { 42: { name: '甲' }, u43: { name: '乙' } });
  const rows: [string | undefined, object][] = [
    ['u42', { name: '甲' }],
    ['43', { name: '乙' }],
    ['official', { note: '官方' }],
    ['', { uid: 'official', code: '100001' }],
    [undefined, { name: '用户', code: '' }],
    ['constructor', { name: '用户', code: '' }],
  ];
  for (const [uid, expected] of rows) expect(Store.user(uid)).toMatchObject(expected);
  expect(Store.user('me')).toBe(Store.get().me);
});

test('there is one record of a post, whatever lists it stands in', () => {
  const copy = (fields: Partial<Post> = {}): Post => ({ ...blankPost(), id: 'p9', ...fields });
  // As after a start: the stored text holds it once for each list.
  const document = Store.get();
  document.posts.push(copy({ fresh: true }));
  document.users.u_demo1 = { posts: [copy(), copy({ id: 'p8' })] };
  document.me.posts = [copy(), copy({ id: 'p8' })];

  const [post, other] = Store.keepPosts([copy({ text: '新' }), copy({ id: 'p8', text: '旧' })]);
  expect(document.posts.at(-1)).toBe(post);
  for (const { posts } of [document.users.u_demo1, document.me]) {
    expect(posts?.[0]).toBe(post);
    expect(posts?.[1]).toBe(other);
  }
  expect(post).toEqual(copy({ text: '新' }));

  for (const [likes, expected] of [
    [4.6, 5],
    [-3, 0],
    [Number.NaN, 0],
  ] as const) {
    expect(Store.setLike('p9', true, likes)).toBe(post);
    expect(post).toMatchObject({ liked: true, likes: expected });
  }
  expect(Store.setLike('none', true, 1)).toBeNull();
});

test('a published post takes the place of the copy that was being sent', () => {
  const post = { ...blankPost(), clientId: 'c1' };
  Store.addPost({ ...post, id: 'p_1', pending: true });
  Store.addPost({ ...post, id: 'p_2', pending: true, clientId: 'c2' });
  Store.addPost({ ...post, id: 'p9' });
  const [first, second, third] = Store.get().posts;
  expect([first?.id, second?.id, third?.id]).toEqual(['p9', 'p_2', 'p1']);
});

test('a post that left the feed can still be opened until it is deleted', () => {
  const gone = { ...blankPost(), id: 'p9' };
  Store.keepPosts([gone]);
  expect(Store.findPost('p9')).toBe(gone);
  expect(Store.get().posts).toHaveLength(6);
  Store.forgetPost('p9');
  expect(Store.findPost('p9')).toBeNull();

  Store.keepPosts([gone]);
  Store.resetAccount();
  expect(Store.findPost('p9')).toBeNull();
});

test('following back makes friends, who may write freely', () => {
  expect(Store.toggleFollow('official')).toBe(false);
  expect(Store.msgQuota('u_demo1')).toEqual({ ok: true, first: true, mutual: false });
  Store.useStrangerQuota('u_demo1');
  expect(Store.msgQuota('u_demo1').ok).toBe(false);

  expect(Store.toggleFollow('u_demo1')).toBe(true);
  expect(Store.get().friends).toEqual(['official', 'u_demo1']);
  expect(Store.msgQuota('u_demo1')).toEqual({ ok: true, mutual: true });
  expect(Store.searchUser(' 听 ')).toMatchObject([{ uid: 'u_demo1', friend: true, mutual: true }]);

  expect(Store.toggleFollow('_demo1')).toBe(false);
  expect(Store.get().friends).toEqual(['official']);
  expect(Store.msgQuota('u_demo1').ok).toBe(false);
});

test('chats are found again rather than begun twice', () => {
  expect(Store.ensureDirect('u_demo1').id).toBe('d_demo1');
  const direct = Store.ensureDirect('u_demo5');
  expect(direct).toMatchObject({ id: 'd_u_demo5', name: '小满', messages: [{ uid: 'sys' }] });
  expect(Store.ensureDirect('u_demo5')).toBe(direct);

  Store.get().me.name = '阿岚';
  const group = Store.createGroup('  ', ['u_demo1', '', 'u_demo2']);
  expect(group).toMatchObject({
    name: '阿岚的群聊',
    members: 3,
    memberIds: ['me', 'u_demo1', 'u_demo2'],
  });
  expect(Store.createGroup('一'.repeat(20), []).name).toHaveLength(16);
  expect(Store.findChat(group.id)).not.toBeNull();

  const message = { ...blankMessage(), uid: 'me', text: '在吗', ts: 0 };
  expect(Store.appendMessage('d_demo2', message)).toBe(message);
  expect(Store.findChat('d_demo2')?.updatedAt).toBe(Date.now());
  expect(Store.appendMessage('none', message)).toBeNull();
});

test('the account of the demonstration signs in with its password', () => {
  const error = (account: string, pass: string) => {
    const answer = Store.loginLocal(account, pass);
    return answer.ok ? '' : answer.error;
  };
  expect(error('阿岚', 'x')).toBe('这台设备上还没有账号');
  const { name, code } = Store.register(' ', 'chao26');
  expect(name).toBe(`汐汐${code}`);
  expect(Store.get().me).toMatchObject({ uid: 'me', flowers: 5 });
  expect(error('阿岚', 'chao26')).toBe('编号或用户名不对');
  expect(error(code, 'chao27')).toBe('口令不对');
  expect(error(` ${name} `, 'chao26')).toBe('');

  // After clearing the data the account is there, its password is not.
  Store.get().me.pass = '';
  expect(error(code, 'xin123')).toBe('');
  expect(error(code, 'chao26')).toBe('口令不对');

  Store.resetAccount();
  expect(Store.get()).toMatchObject({ chats: [], posts: [], mail: [], followers: ['official'] });
  expect(Store.get().me.uid).toBeUndefined();
  expect(Object.keys(Store.get().users)).toContain('u_demo1');
});

test('a check-in counts once a day, and in a row over new year', () => {
  expect(Store.checkin()).toEqual({ ok: true, streak: 1, xp: 5 });
  expect(Store.checkin()).toEqual({ ok: false, already: true, streak: 1 });
  vi.setSystemTime(Date.parse('2027-01-01T00:10:00'));
  expect(Store.checkin()).toEqual({ ok: true, streak: 2, xp: 10 });
  vi.setSystemTime(Date.parse('2027-01-03T12:00:00'));
  expect(Store.checkin()).toMatchObject({ ok: true, streak: 1 });
});

test('the mailbox keeps the newest 80', () => {
  const mail = { kind: 'system', title: '通知', body: '', ts: 1, read: false };
  for (let i = 1; i <= 80; i++) Store.addMail({ ...mail, id: `m${i}` });
  expect(Store.readMail('mail_welcome')).toBeNull();
  expect(Store.readMail('m1')?.read).toBe(true);
  expect(Store.mailUnread()).toBe(79);
  Store.readAllMail();
  expect(Store.mailUnread()).toBe(0);
});
