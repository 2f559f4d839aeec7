import { toast } from '../../shell/frame/toast';
import { repaintHut } from '../state/repaint';
import { ensure } from '../state/state';
import { save } from '../state/sync';

/**
 * Pays into the hut's wallet, or takes out of it. The reason is shown to the member. Whoever pays while
 * the hut is not on the screen is not disturbed by it.
 */
export function grantCoins(amount: number, why = ''): void {
  const n = Math.round(Number(amount)) || 0;
  if (!n) return;
  const hut = ensure();
  hut.coins = Math.max(0, hut.coins + n);
  if (n > 0) {
    hut.lastEvent = `刚刚获得了 ${n} 金币${why && `：${why}`}`;
    toast(`获得 ${n} 金币${why && ` · ${why}`}`);
  }
  save();
  repaintHut();
}

/** What she calls whoever has not told her a name. */
export const NAMELESS = '小客人';

export function info(): { name: string; coins: number; named: boolean } {
  const { name, coins, named } = ensure();
  return { name: name || NAMELESS, coins, named };
}

/** Whether she does not know yet how to address the member. */
export function needsName(): boolean {
  const { name, named } = ensure();
  return !named || !name || name === NAMELESS;
}
