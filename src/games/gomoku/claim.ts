import { grantCoins } from '../../hut/coins/wallet';
import { toast } from '../../shell/frame/toast';
import { paint } from '../hub/layer';
import { coinsFor, gomokuCoins } from './reward';
import { gomokuState as game } from './state';

/** On its card a game pays what it has earned itself; under the board all that the day still owes. */
export function doClaim(isForDay: boolean): void {
  const { record } = game;
  if (!record || (game.claimedThisGame && !isForDay)) return;
  const due = gomokuCoins.pending();
  const own = game.pays ? coinsFor(record.r) : 0;
  const { ok, gain } = gomokuCoins.claim(isForDay ? due : own, grantCoins);
  if (ok) {
    game.claimedThisGame = true;
    toast(isForDay ? `领到 ${gain} 金币` : `本局领到 ${gain} 金币`);
  } else {
    toast(due ? '暂时领不了，稍后再试' : '今天没有待领奖励');
  }
  paint();
}
