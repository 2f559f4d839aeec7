import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { blankChat } from '../core/blank';
import { Store } from '../core/store';
import { belongings } from '../shell/leave-account';
import { openHistory } from './history';

beforeEach(() => {
  Store.data = null;
  Store.resetAccount();
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
});

test('a group that both know tells its past to the next member, too, while the last still waits for it', () => {
  const ask = vi.spyOn(API, 'messages').mockReturnValue(new Promise(() => {}));
  Store.get().chats = [{ ...blankChat(), id: 'g1' }];
  void openHistory('g1');
  void openHistory('g1');
  expect(ask).toHaveBeenCalledTimes(1);
  for (const letGo of belongings) letGo();
  void openHistory('g1');
  expect(ask).toHaveBeenCalledTimes(2);
});
