import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import type { Result } from '../shared/daily-coins';
import { finish } from './finish';
import { hist } from './history';
import type { LevelKey } from './levels';
import { newRace } from './race';

const paid = vi.hoisted(() => vi.fn());
vi.mock('../../hut/coins/wallet', () => ({ grantCoins: paid }));
const reported = vi.spyOn(API, 'gameRecord').mockResolvedValue({ recorded: false });

let accounts = 0;
const anotherAccount = () => {
  Store.get().me.uid = `u${++accounts}`;
};

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 0, 5, 12) });
  anotherAccount();
});
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
});

const end = (level: LevelKey, result: Result) => {
  const race = newRace(level, Math.random);
  race.startedAt = Date.now() - 536_400;
  finish(race, result);
  return hist()[0]?.reward;
};

test('the first hard win of a day is paid, every one is reported', () => {
  expect([end('hard', 'lose'), end('normal', 'win')]).toEqual([0, 0]);
  expect(reported).not.toHaveBeenCalled();
  expect([end('hard', 'win'), end('hard', 'win')]).toEqual([20, 0]);
  expect(paid.mock.calls).toEqual([[20, '扫雷困难首胜']]);
  expect(reported).toHaveBeenCalledTimes(2);
  expect(reported).toHaveBeenLastCalledWith(
    'mine',
    'hard',
    'win',
    expect.objectContaining({ durationSec: 536 }),
  );

  vi.setSystemTime(new Date(2026, 0, 6));
  expect(end('hard', 'win')).toBe(20);
  anotherAccount();
  expect(end('hard', 'win')).toBe(20);
});

test('what the hut did not take is still to be had', () => {
  paid.mockImplementationOnce(() => {
    throw new Error('no hut');
  });
  expect([end('hard', 'win'), end('hard', 'win')]).toEqual([0, 20]);
});

test('a game given up before the first tap took no time and shows no mine', () => {
  const race = newRace('easy', Math.random);
  finish(race, 'lose', '你主动认输，本局判芷歌获胜。');
  finish(race, 'win');
  const none = '0'.repeat(81);
  expect(hist()).toHaveLength(1);
  expect(hist()[0]).toMatchObject({ r: 'lose', sec: 0, ps: none, as: none, ms: none, ams: none });
});
