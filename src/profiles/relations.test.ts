import { beforeEach, expect, test } from 'vitest';
import { API } from '../core/api';
import { blankChat } from '../core/base/blank';
import { mergeChats } from '../core/document/merge-chats';
import { Store } from '../core/document/store';
import type { Chat, User } from '../core/records';
import {
  isBlocked,
  isBlockedPeer,
  isFollowing,
  isMutual,
  mutualIds,
  quotaState,
} from '../shell/members/follow-state';
import { newUi, type Ui, ui } from '../shell/state/ui';
import { takeFriends } from '../shell/sync/followers';
import { heedLists, noteFollower, noteRelation } from '../shell/sync/relation';
import { rememberRelation } from './remember-relation';

beforeEach(() => {
  API.mode = 'remote';
  Store.data = null;
  Store.resetAccount();
  Object.assign(Store.get(), { users: {}, following: [], followers: [], friends: [] });
  Store.get().me.uid = 'u1';
  Object.assign(ui, newUi(), { following: [], followers: [], mutual: [] });
});

function chatWith(peer: string, given: Partial<Chat>): Chat {
  const chat = { ...blankChat(), id: `d_${peer}`, peer, ...given };
  Store.get().chats.push(chat);
  return chat;
}

test.each<[string, Partial<Ui>, User, [following: boolean, mutual: boolean]]>([
  ['nobody known', {}, {}, [false, false]],
  ['the lists, spelled otherwise', { following: ['2'], mutual: ['2'] }, {}, [true, true]],
  ["the member's own record", {}, { follow: true, mutual: true }, [true, true]],
  [
    'the last tap, whatever lists and record say',
    {
      ...{ following: ['u2'], mutual: ['u2'] },
      ...{ followOverride: { u2: false }, mutualOverride: { u2: false } },
    },
    { follow: true, mutual: true },
    [false, false],
  ],
])('who is followed, and who is a friend: %s', (_, lists, known, expected) => {
  Object.assign(ui, lists);
  Store.get().users.u2 = known;
  expect([isFollowing('u2'), isMutual('u2')]).toEqual(expected);
});

test('friends to pick are listed once, without the account and the official team', () => {
  Store.get().users.u9 = { code: '100001' };
  ui.mutual = ['', 'u2', '2', 'official', 'u1', '1', 'u9', 'U3', 'u3'];
  expect(mutualIds()).toEqual(['u2', 'U3']);
  // Until the server has answered, those of the last start.
  Object.assign(ui, { mutual: null });
  Store.get().friends = ['u4'];
  expect(mutualIds()).toEqual(['u4']);
});

test('a profile is blocked under the uid that the list holds, a chat under either', () => {
  Store.get().me.blocked = ['u2'];
  expect([isBlocked('u2'), isBlocked('2'), isBlockedPeer('2')]).toEqual([true, false, true]);
});

test('a member without a chat may be written to, one who has had the message may not', () => {
  expect(quotaState('u2')).toEqual({ ok: true });
  const chat = chatWith('u2', { mutual: false, dmLimit: 1 });
  expect(quotaState('2')).toEqual({ ok: true, first: true });
  chat.dmLimit = 0;
  expect(quotaState('u2')).toEqual({ ok: false });
  chat.mutual = true;
  expect(quotaState('u2')).toEqual({ ok: true, mutual: true });
});

test('only the end of a friendship takes the message that is left', () => {
  const chat = chatWith('u2', { mutual: false, dmLimit: 1 });
  const steps: [follow: boolean, mutual: boolean, left: number][] = [
    [true, false, 1],
    [false, false, 1],
    [true, true, -1],
    [false, false, 0],
    [true, false, 0],
  ];
  for (const [follow, mutual, left] of steps) {
    noteRelation('2', { follow, mutual });
    expect(chat).toMatchObject({ mutual, dmLimit: left });
    expect(ui.mutualCount).toBe(mutual ? 1 : 0);
  }
});

test('a late list does not bring back who was left, and a new one tells who follows back', () => {
  const list = (following: string[], followers: string[], mutual: string[]) => {
    Object.assign(ui, { following, followers, mutual });
    heedLists();
    return [isFollowing('u2'), isMutual('u2')];
  };
  expect(list(['u2'], ['u2'], ['u2'])).toEqual([true, true]);
  Object.assign(ui, { followOverride: { u2: false }, mutualOverride: { u2: false } });
  noteRelation('u2', { follow: false, mutual: false });
  expect(list(['u2'], ['u2'], ['u2'])).toEqual([false, false]);

  Object.assign(ui, { followOverride: { u2: true }, mutualOverride: { u2: false } });
  expect(list(['u2'], [], [])).toEqual([true, false]);
  expect(list(['u2'], ['u2'], ['u2'])).toEqual([true, true]);
  expect(list(['u2'], [], [])).toEqual([true, false]);
  noteFollower('u2', true);
  noteRelation('u2', { follow: true, mutual: true });
  expect([isFollowing('u2'), isMutual('u2')]).toEqual([true, true]);
});

test('friends stay in their places, whatever order a list has: somebody may be about to tap one', () => {
  takeFriends(['u2', 'u3', 'u4']);
  takeFriends(['u4', 'u5', 'u3', 'u2']);
  expect(mutualIds()).toEqual(['u5', 'u2', 'u3', 'u4']);
  // Some pages have room for the first only.
  noteRelation('u6', { follow: true, mutual: true });
  expect(mutualIds()).toEqual(['u6', 'u5', 'u2', 'u3', 'u4']);
});

test('what the server refused is taken back exactly, and nothing else', () => {
  Object.assign(ui, { following: ['u2', 'u3', 'u4'], mutual: ['u2', 'u3'] });
  heedLists();
  Store.get().users.u3 = { name: '砚秋', follow: true, mutual: true };
  chatWith('u3', { mutual: false, dmLimit: 1 });
  const { friends, users, chats } = structuredClone(Store.get());

  const takeBack = rememberRelation('u3');
  Object.assign(ui, { followOverride: { u3: false }, mutualOverride: { u3: false } });
  noteRelation('u3', { follow: false, mutual: false });
  noteRelation('u4', { follow: false });
  // A pull has come in between.
  const sent = { id: 'd_u3', peer: 'u3', mutual: false, dmLimit: 0 };
  Store.get().chats = mergeChats([sent], Store.get().chats, { openChat: null, readAt: {} });
  takeBack();

  expect(Store.get()).toMatchObject({ following: ['u2', 'u3'], friends, users, chats });
  expect({ ...ui.followOverride, ...ui.mutualOverride }).toEqual({});
});
