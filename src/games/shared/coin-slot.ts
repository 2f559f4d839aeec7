import { html, type Markup } from '../../core/markup/html';
import { type DailyCoins, PAID_GAMES } from './daily-coins';

/** Under the board of a finished game: the day's coins that wait to be claimed. */
export function coinSlot(coins: DailyCoins, claim: Markup): Markup | null {
  const { games } = coins.today();
  const pending = coins.pending();
  // The game ended before midnight: today knows nothing of it.
  if (!games) return null;
  if (!pending) return html`<div class="bd-slot done">${nothingDue(games)}</div>`;
  return html`
    <div class="bd-slot">
      本局奖励待领：${pending} 金币（今日第 ${Math.min(PAID_GAMES, games)}/${PAID_GAMES} 局）
      <button type="button" class="btn btn-primary small" ${claim}>领取</button>
    </div>`;
}

function nothingDue(games: number): string {
  if (games > PAID_GAMES) return '本局不计奖励（今日奖励局数已满）';
  return games < PAID_GAMES ? '本局金币已领取' : '今日对局奖励已领完';
}
