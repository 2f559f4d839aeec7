/*
 * Checks when `reportWin` speaks, with the server's reply faked and the toast replaced by a mock.
 */
import { expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { reportWin } from './first-wins';

/**
 * Hoisted, because `vi.mock` is moved above the imports and its factory needs this.
 */
const said = vi.hoisted(() => vi.fn());
vi.mock('../../shell/frame/toast', () => ({ toast: said }));

test('one of the first winners reads of it, and nobody who has signed in since', async () => {
  const win = { game: 'chess', level: 'nightmare', name: '象棋噩梦', places: 5 };
  const answer = vi.spyOn(API, 'gameRecord').mockResolvedValue({ recorded: true, ordinal: 5 });
  await reportWin(win);
  expect(said.mock.calls).toEqual([['象棋噩梦全服第 5 位通关，限量成就已记录']]);

  // The reply names no limit, so `places` decides: 5 is in, 6 is out.
  answer.mockResolvedValue({ recorded: true, ordinal: 6 });
  await reportWin(win);
  answer.mockImplementation(async () => {
    API.token = 'of the next member';
    return { recorded: true, ordinal: 1 };
  });
  await reportWin(win);
  expect(said).toHaveBeenCalledTimes(1);
});
