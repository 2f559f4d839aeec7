import { G } from '../../core/base/app';
import { attempt } from '../../core/base/attempt';
import { number, record, text } from '../../core/base/read';
import { toast } from '../../shell/frame/toast';
import { once } from '../../shell/page/once';

export interface GomokuReward {
  pending: number;
  claimedToday: number;
  gamesToday: number;
}

/** What the day's games of gomoku have earned; null while the games do not say. */
export function gomokuReward(): GomokuReward | null {
  const known = attempt(() => G.Games?.coinPending?.());
  if (!known) return null;
  const { pending, claimedToday, gamesToday } = record(known);
  const count = (value: unknown) => Math.max(0, number(value));
  return {
    pending: count(pending),
    claimedToday: count(claimedToday),
    gamesToday: count(gamesToday),
  };
}

/** The games themselves pay into the wallet. */
export const claimGomokuReward = once(async () => {
  const answer = await G.Games?.claimCoins?.(gomokuReward()?.pending ?? 0);
  const { ok, gain, error } = record(answer);
  toast(ok ? `领到 ${Math.max(0, number(gain))} 金币` : text(error) || '暂时领不了，稍后再试');
}, '暂时领不了，稍后再试');
