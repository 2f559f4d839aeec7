import { toast } from '../../shell/toast';
import { paint } from '../hub/layer';
import { coinsFor, gomokuCoins } from './reward';
import { gomokuState as game } from './state';

/** Claims what this game earned; earlier games of the day wait on the hut's coin page. */
export function doClaim(): void {
  const { record } = game;
  if (!record || game.claimedThisGame) return;
  const { ok, gain } = gomokuCoins.claim(game.pays ? coinsFor(record.r) : 0);
  if (ok) {
    game.claimedThisGame = true;
    toast(`本局领到 ${gain} 金币`);
  } else if (game.pays && gomokuCoins.pending()) {
    toast('暂时领不了，稍后再试');
  }
  paint();
}
