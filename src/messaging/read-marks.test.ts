import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { blankChat } from '../core/base/blank';
import { Store } from '../core/document/store';
import { markChatReadSoon } from './read-marks';

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('window', globalThis);
  Store.data = null;
  Store.resetAccount();
});

test.each([
  ['repeated while nothing new is there', 0, 1],
  ['dropped when something has come meanwhile', 1, 0],
])('a read mark is %s', (_, unread, marks) => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  const mark = vi.spyOn(API, 'markRead').mockResolvedValue({});
  mark.mockClear();
  const chat = { ...blankChat(), id: 'd1' };
  Store.get().chats = [chat];
  markChatReadSoon('d1');
  chat.unread = unread;
  vi.runAllTimers();
  expect(mark).toHaveBeenCalledTimes(marks);
});
