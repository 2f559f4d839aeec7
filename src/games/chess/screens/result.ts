import { html, type Markup } from '../../../core/markup/html';
import type { Result } from '../../shared/daily-coins';
import { resultCard, rewardRows } from '../../shared/parts';
import { chessCoins, MOST_COINS } from '../coins';
import { use } from '../controls';
import { game } from '../game';
import { diffLabel } from '../levels';

const TITLES = { win: '恭喜你赢了', lose: '芷歌赢了这一局', draw: '这局和棋' };

/** The card at the end of a game. `claimed`: what has just been paid out. */
export const endCard = (result: Result, claimed: number): Markup =>
  resultCard({
    id: 'chModalMask',
    result,
    title: game.resigned ? '你认输了' : TITLES[result],
    text: subline(result),
    meta: `${diffLabel()} · 共 ${game.moves.length} 手 · 点右上角 × 可关掉弹窗看棋盘：你最后一步是朱红箭头，芷歌最后一步是青色箭头`,
    coins: coins(result, claimed),
    close: use('close-result'),
    again: { label: '再来一局', control: use('restart-yes') },
    others: [
      { label: '重新选择难度', control: use('pick') },
      { label: '返回对局列表', control: use('list') },
    ],
  });

function subline(result: Result): string {
  if (result === 'win') return '将死或困毙都算赢，这局你收住了。';
  if (game.lastResultReason) return game.lastResultReason;
  return result === 'lose'
    ? '差一点，再来一局把中路补好。'
    : '连续 60 回合无吃子，或同一局面出现 3 次，按和棋结束。';
}

function coins(result: Result, claimed: number): Markup {
  const total = chessCoins.today().claimed;
  const pending = chessCoins.pending();
  return html`${rewardRows([
    ['本局奖励', html`<b>${claimed ? `已领取 +${claimed} 金币` : rewardText(result)}</b>`],
    ['今日已领', html`<span>${total}/${MOST_COINS} 金币</span>`],
  ])}${
    pending && !claimed
      ? html`<button type="button" class="btn btn-primary wide" ${use('claim')}>领取 +${pending} 金币</button>`
      : html`<p class="bd-paid">${claimed ? leftText(pending) : nothingText(total)}</p>`
  }`;
}

function rewardText(result: Result): string {
  if (!game.resultEligible) return '本局不计金币（今日奖励局数已满）';
  return result === 'win' ? '本局胜局 +10 金币' : '本局负局 +5 金币';
}

const leftText = (pending: number): string =>
  pending ? `还有 ${pending} 金币待领。` : '今日可领奖励已全部领取。';

const nothingText = (total: number): string =>
  total >= MOST_COINS ? `今日 ${MOST_COINS} 金币已全部领完` : '本局没有可领奖励';
