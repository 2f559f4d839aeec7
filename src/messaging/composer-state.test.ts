import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { blankChat } from '../core/base/blank';
import { Store } from '../core/document/store';
import type { Chat, Me, User } from '../core/records';
import { composerState, ownWarning, peerWarning } from './composer-state';

const NOW = Date.UTC(2026, 5, 1, 12);
const SOON = NOW + 60_000;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  API.mode = 'remote';
  Store.data = null;
  Store.resetAccount();
  Store.get().me.uid = 'u1';
});

function chatWith(given: Partial<Chat>, peer: User = {}): Chat {
  Store.get().users.u2 = { uid: 'u2', name: '阿檀的猫', ...peer };
  const chat: Chat = { ...blankChat(), id: 'd1', peer: 'u2', ...given };
  Store.get().chats = [chat];
  return chat;
}

const open = '说点什么…';

test.each<[string, Partial<Chat>, User, Partial<Me>, string]>([
  ['friends', { mutual: true, dmLimit: 0 }, {}, {}, open],
  ['a server that does not say whether they are friends', { dmLimit: 0 }, {}, {}, open],
  ['strangers with a message left', { mutual: false, dmLimit: 1 }, {}, {}, open],
  ['strangers without one', { mutual: false, dmLimit: 0 }, {}, {}, '对方回关后可继续发送'],
  [
    'a follower who was answered',
    { mutual: false, dmLimit: 0 },
    { followsMe: true },
    {},
    '回关对方后可继续发送',
  ],
  ['a banned peer', {}, { banned: true }, {}, '对方账号已被封禁'],
  ['a muted peer', {}, { muteUntil: SOON }, {}, '对方目前处于禁言状态'],
  ['a peer whose mute is over', {}, { muteUntil: NOW }, {}, open],
  ['a peer who may not post', {}, { postBlockUntil: SOON, msgBlockUntil: SOON }, {}, open],
  ['a muted account', {}, {}, { muteUntil: SOON }, '您已被禁言，无法发送信息'],
  ['a banned account', {}, {}, { banned: true }, '你已被封号，无法发送信息'],
  ['risk control', {}, {}, { riskControl: { mode: 'abuse' } }, '账号受限，无法发送信息'],
  ['risk control that was lifted', {}, {}, { riskControl: {} }, open],
  ['only posts blocked', {}, {}, { postBlockUntil: SOON }, open],
  ['messages blocked', {}, {}, { msgBlockUntil: SOON }, '账号受限，无法发送信息'],
  ['an account without any score', {}, {}, {}, open],
  ['a score of 50', {}, {}, { securityScore: 50 }, open],
  ['a score of 0', {}, {}, { securityScore: 0 }, '安全分不足，无法发送信息'],
  ['a dissolved group', { type: 'group', dissolved: true }, {}, {}, '该群聊已解散'],
])('the field of a chat: %s', (_, given, peer, me, placeholder) => {
  Object.assign(Store.get().me, me);
  const chat = chatWith(given, peer);
  expect(composerState(chat)).toEqual({ canInput: placeholder === open, placeholder });
});

test('of several warnings the gravest is shown', () => {
  Object.assign(Store.get().me, { banned: true, muteUntil: SOON, securityScore: 0 });
  expect(ownWarning(Store.get().me)?.text).toContain('您已被禁言');
  const chat = chatWith({}, { postBlockUntil: SOON, msgBlockUntil: SOON });
  expect(peerWarning(chat)).toMatchObject({ blocks: false });
  expect(peerWarning(chat)?.text).toContain('限制发帖');
  expect(peerWarning({ ...chat, official: true })).toBeNull();
});
