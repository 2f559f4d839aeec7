import { dailyCoins } from '../shared/daily-coins';

export const chessCoins = dailyCoins('chess', '中国象棋对局奖励');
/** Three games a day, all won. */
export const MOST_COINS = 30;
