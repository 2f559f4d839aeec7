import { number, record } from '../../core/base/read';
import { readStored, writeStored } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { localDayKey } from '../../core/base/time';
import { Store } from '../../core/document/store';
import type { grantCoins } from '../../hut/coins/wallet';

/** From the member's side. */
export type Result = 'win' | 'lose' | 'draw';

/** What an account has played of a game on one day, and what it was paid for that. */
export interface DayRecord {
  games: number;
  wins: number;
  losses: number;
  draws: number;
  claimed: number;
}

export interface Claim {
  ok: boolean;
  gain: number;
}

export const PAID_GAMES = 3;
const MOST_GAMES = 99;
export const WIN_COINS = 10;
export const OTHER_COINS = 5;

/**
 * The daily coins of one game. They are never paid by themselves: games are counted here, and the
 * member claims what is owed.
 */
export function dailyCoins(game: 'chess' | 'gomoku', reason: string) {
  const read = (): DayRecord => readDay(dayKey(game));
  const write = (day: DayRecord): boolean => writeStored(dayKey(game), day);
  const pending = (): number => Math.max(0, rewardSum(read()) - read().claimed);

  return {
    today: read,
    pending,

    /** Whether the next game to end is among those that pay. Ask before counting it. */
    nextPays: (): boolean => read().games < PAID_GAMES,

    count(result: Result): void {
      const day = read();
      day.games = Math.min(MOST_GAMES, day.games + 1);
      if (result === 'win') day.wins += 1;
      else if (result === 'lose') day.losses += 1;
      else day.draws += 1;
      write(day);
    },

    /** Pays so much into the hut's wallet, or what is left of it: `pay` comes from there. */
    claim(amount: number, pay: typeof grantCoins): Claim {
      const gain = Math.min(Math.max(0, number(amount)), pending());
      const day = read();
      if (!gain) return { ok: false, gain: 0 };
      try {
        // Written down first: what a full storage forgets could be claimed again and again.
        if (!write({ ...day, claimed: day.claimed + gain })) throw new Error('not written down');
        pay(gain, reason);
      } catch {
        write(day);
        return { ok: false, gain: 0 };
      }
      return { ok: true, gain };
    },
  };
}

export type DailyCoins = ReturnType<typeof dailyCoins>;

/** What a day has earned. Wins count first, whenever they came. */
function rewardSum({ games, wins, losses, draws }: DayRecord): number {
  const paid = Math.min(PAID_GAMES, games);
  const paidWins = Math.min(wins, paid);
  const others = Math.min(losses + draws, paid - paidWins);
  return WIN_COINS * paidWins + OTHER_COINS * others;
}

function dayKey(game: 'chess' | 'gomoku'): StoredKey {
  return `qnl.${game}.coin.${Store.get().me.uid || 'guest'}.${localDayKey()}`;
}

function readDay(key: StoredKey): DayRecord {
  const { games, wins, losses, draws, claimed } = record(readStored(key));
  return {
    games: number(games),
    wins: number(wins),
    losses: number(losses),
    draws: number(draws),
    claimed: number(claimed),
  };
}
