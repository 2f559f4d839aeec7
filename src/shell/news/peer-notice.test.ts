import { beforeEach, expect, test, vi } from 'vitest';
import { blankChat } from '../../core/base/blank';
import { emptySeed } from '../../core/document/seed';
import { Store } from '../../core/document/store';
import type { Chat, User } from '../../core/records';
import { openDialog } from '../frame/dialog';
import { newUi, ui } from '../state/ui';
import { maybePeerLowNotice } from './peer-notice';

vi.mock('../frame/dialog');
vi.stubGlobal('document', { getElementById: () => null });
vi.useFakeTimers();

beforeEach(() => {
  vi.mocked(openDialog).mockClear();
  Object.assign(ui, newUi(), { peerLowNoticed: {}, view: 'chat', chatId: 'd1' });
  Store.data = emptySeed();
});

test.each<[string, Partial<Chat>, Partial<User>, number]>([
  ['just too low', { peerSecurityScore: 74 }, {}, 1],
  ['good enough', { peerSecurityScore: 75 }, {}, 0],
  ['not known', {}, {}, 0],
  ['known from their profile', {}, { securityScore: 60 }, 1],
  ['better by now', { peerSecurityScore: 90 }, { securityScore: 60 }, 0],
  ['of a banned member', { peerSecurityScore: 40, peerBanned: true }, {}, 0],
  ['in a group', { peerSecurityScore: 40, type: 'group' }, {}, 0],
  ['of the official team', { peerSecurityScore: 40, official: true }, {}, 0],
])('a partner whose score is %s', (_, chat, user, notices) => {
  const stored = Store.get();
  stored.chats = [{ ...blankChat(), id: 'd1', type: 'direct', peer: '8', ...chat }];
  stored.users = { 8: { uid: '8', ...user } as User };
  for (const _visit of [1, 2]) maybePeerLowNotice('d1');
  vi.runAllTimers();
  expect(openDialog).toHaveBeenCalledTimes(notices);
});
