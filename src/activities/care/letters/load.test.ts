/*
 * Tests how the letter lists are loaded and when news of a letter is told, with `API.req` replaced
 * by a fake. The fake looks up the last part of the path in `replies` and rejects with a 404 where
 * nothing is given, which is the status that makes `loadLetters` ask an older server list by list.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../../core/api';
import { ApiError } from '../../../core/server/request';
import { resetState, state } from '../state';
import { fetchUnread, markRead } from './counts';
import { loadLetters } from './load';

/**
 * `vi.mock` is moved above the imports, so what its factory uses has to be hoisted with it.
 */
const said = vi.hoisted(() => vi.fn());
vi.mock('../../../shell/page/render');
vi.mock('../../../shell/frame/toast', () => ({ toast: said }));

/** What the server answers, by the end of the path; everything else is missing there. */
let replies: Record<string, object> = {};
const asked: string[] = [];

beforeEach(() => {
  resetState();
  asked.length = 0;
  said.mockClear();
  Object.assign(API, { token: 'someone', mode: 'remote' });
  API.req = (path) => {
    const name = path.split('/').at(-1) ?? '';
    // Noted before the answer is chosen, so requests that fail are counted as well.
    asked.push(name);
    const reply = replies[name];
    return reply ? Promise.resolve(reply) : Promise.reject(new ApiError('', 404, null));
  };
});

const letter = { id: 'l1', text: '你好', unread: true };

// In the first row `mine` is missing from the bundle: that error is no 404, so both lists are
// marked as failed and nothing more is asked. In the last row the server names no count, so one
// unread letter of two gives a total of 1, and `mine` alone fails.
test.each([
  [
    'half a bundle is none, and costs no further request',
    { bundle: { ok: true, inbox: { letters: [letter] } }, status: {}, inbox: {}, mine: {} },
    { asked: ['bundle'], inbox: 0, total: 0, failed: [true, true], all: false },
  ],
  [
    'an older server that has blocked the account is not asked for its letters',
    { status: { restriction: { allBlocked: 1 } }, inbox: {}, mine: {} },
    { asked: ['bundle', 'status'], inbox: 0, total: 0, failed: [false, false], all: true },
  ],
  [
    'of the lists of an older server each may fail alone, and unread letters are counted',
    { status: {}, inbox: { list: [letter, { ...letter, unread: false }] } },
    {
      asked: ['bundle', 'status', 'inbox', 'mine'],
      inbox: 2,
      total: 1,
      failed: [false, true],
      all: false,
    },
  ],
])('%s', async (_, server, expected) => {
  replies = server;
  await loadLetters();
  const { inbox, unread, inboxErr, mineErr, restriction } = state.letters;
  expect({
    asked,
    inbox: inbox.length,
    total: unread.total,
    failed: [inboxErr, mineErr],
    all: restriction.allBlocked,
  }).toEqual(expected);
});

// The first look finds 2 and stays silent, 3 after 2 is silent because letters were already
// waiting, and 1 after the inbox was read is told.
test('news of a letter is told when none was waiting, never at the first look', async () => {
  const look = async (inbox: number) => {
    replies = { unread: { inbox, replies: 0, total: inbox }, read: { ok: true } };
    await fetchUnread();
  };
  await look(2);
  await look(3);
  expect(said).not.toHaveBeenCalled();
  await markRead('inbox');
  await look(1);
  expect(said).toHaveBeenCalledExactlyOnceWith('你收到一封新的匿名来信');
});
