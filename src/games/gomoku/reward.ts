import { dailyCoins, OTHER_COINS, type Result, WIN_COINS } from '../shared/daily-coins';

export const gomokuCoins = dailyCoins('gomoku', '五子棋对局奖励');

/** What a game that pays is worth by itself. */
export const coinsFor = (result: Result): number => (result === 'win' ? WIN_COINS : OTHER_COINS);

/** As the hut and the hub ask for it. */
export function coinPending() {
  const { claimed, games, wins, losses } = gomokuCoins.today();
  return {
    pending: gomokuCoins.pending(),
    claimedToday: claimed,
    gamesToday: games,
    winsToday: wins,
    lossesToday: losses,
  };
}
