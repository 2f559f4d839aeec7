/*
 * Runs the day's count and claims of coins against a `localStorage` kept in a map, with the clock
 * at noon on 5 January 2026 and account 7 signed in. Each test starts with no records, since keys,
 * mock and the full-storage switch are reset after every one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Store } from '../../core/document/store';
import { dailyCoins, type Result } from './daily-coins';

const keys = new Map<string, string>();
const phone = { full: false };
const paid = vi.fn();

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 0, 5, 12) });
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => keys.get(key) ?? null,
    setItem: (key: string, text: string) => {
      if (phone.full) throw new Error('QuotaExceededError');
      keys.set(key, text);
    },
  });
  Store.get().me.uid = '7';
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  keys.clear();
  paid.mockReset();
  phone.full = false;
});

const chess = dailyCoins('chess', '中国象棋对局奖励');
const play = (games: string) => {
  const results: Record<string, Result> = { W: 'win', L: 'lose', D: 'draw' };
  for (const game of games) chess.count(results[game] as Result);
};

// Wins take the paid places first, even late ones: in LLLWW two wins and one loss fill the three
// places, 10 + 10 + 5 = 25.
test.each([
  ['WWW', 30],
  ['WWWW', 30],
  ['LDW', 20],
  ['LLLW', 20],
  ['LLLWW', 25],
  ['D', 5],
])('the games %s of a day earn %i', (games, coins) => {
  play(games);
  expect(chess.pending()).toBe(coins);
});

test('a claim pays what is left, once, and each game and account has its own day', () => {
  play('W');
  expect(chess.claim(10, paid)).toEqual({ ok: true, gain: 10 });
  play('WW');
  // Three wins earn 30 and 10 are paid, so asking for 50 yields 20.
  expect(chess.claim(50, paid)).toEqual({ ok: true, gain: 20 });
  expect(chess.claim(5, paid)).toEqual({ ok: false, gain: 0 });
  expect(paid.mock.calls.map(([coins]) => coins)).toEqual([10, 20]);
  expect(chess.nextPays()).toBe(false);

  expect(dailyCoins('gomoku', '').nextPays()).toBe(true);
  Store.get().me.uid = '8';
  expect(chess.nextPays()).toBe(true);
  Store.get().me.uid = '7';
  vi.setSystemTime(new Date(2026, 0, 6));
  expect(chess.today().games).toBe(0);
  // Asking for another game, account or day only reads, so a single key exists.
  expect([...keys.keys()]).toEqual(['qnl.chess.coin.7.2026-1-5']);
});

test('coins that cannot be written down, or that the wallet does not take, stay owed', () => {
  play('W');
  phone.full = true;
  expect(chess.claim(10, paid).ok).toBe(false);
  expect(paid).not.toHaveBeenCalled();
  phone.full = false;
  // The claim is already written when the wallet throws; the old day is then written back, so 10
  // stay pending.
  paid.mockImplementationOnce(() => {
    throw new Error('no hut');
  });
  expect(chess.claim(10, paid).ok).toBe(false);
  expect(chess.pending()).toBe(10);
});
