import { dayKey } from '../../core/base/time';
import { html, type Markup } from '../../core/markup/html';
import { resultCard, rewardRows } from '../shared/parts';
import { use, useWith } from './controls';
import type { GomokuRecord } from './history';
import { coinsFor, gomokuCoins } from './reward';
import { gomokuState as game } from './state';

const TITLES = { win: '恭喜你赢了', lose: '芷歌赢了这一局', draw: '这局和棋' };
const BY_AGREEMENT = '你申请平局，芷歌同意了。这局按和棋记录。';
const RESIGNED = '你主动认输，这局按负局记录，棋谱也会保存。';

/** How the game that has just ended went. */
export function resultHTML(record: GomokuRecord): Markup {
  const { r, by, d, n } = record;
  return resultCard({
    id: 'gmResultMask',
    result: r,
    title: by === 'resign' ? '你认输了' : TITLES[r],
    text: subText(record),
    meta: `难度：${d} · 共 ${n} 手 · 点右上角 × 可看棋盘和芷歌最后一步`,
    coins: coinBlockHtml(record),
    close: use('close-result'),
    again: { label: '再来一局', control: use('restart-yes') },
    others: [
      { label: '重新选择难度', control: use('pick') },
      { label: '返回对局列表', control: use('detail-back') },
    ],
  });
}

function subText({ r, by, mv, line }: GomokuRecord): string {
  if (by) return by === 'resign' ? RESIGNED : BY_AGREEMENT;
  if (r === 'draw') return '棋盘下满了，不分胜负。';
  if (r === 'win') return '五颗连成一线，下得很漂亮。';
  const last = mv?.at(-1);
  const at = last ? `（${last.y + 1},${last.x + 1}）` : '';
  return `芷歌最后落在${at}，${directionOf(line)}连成五颗，所以这局判芷歌胜。`;
}

function directionOf(line: GomokuRecord['line']): string {
  const [first, last] = [line[0], line.at(-1)];
  if (!first || !last || line.length < 2) return '';
  if (first.y === last.y) return '横向';
  return first.x === last.x ? '纵向' : '斜向';
}

function coinBlockHtml(record: GomokuRecord): Markup {
  const reward = record.r === 'win' ? '本局胜局 +10 金币' : '本局负局/和棋 +5 金币';
  return html`${rewardRows([
    ['本局奖励', html`<b>${game.pays ? reward : '本局不计金币（今日奖励局数已满）'}</b>`],
    ['今日已领', html`<span>${gomokuCoins.today().claimed}/30 金币</span>`],
  ])}${claimHTML(record)}`;
}

function claimHTML(record: GomokuRecord): Markup {
  // Each day pays for its own games, and the card may stand open overnight.
  if (dayKey(record.t) !== dayKey() && !game.claimedThisGame) return LAPSED;
  return game.pays ? ownCoins(record) : daysCoins();
}

const LAPSED = html`<p class="bd-paid">已过零点，前一天没领的金币不再发放</p>`;

/** The button and the note that replaces it are equally high: a second tap must hit nothing else. */
const ownCoins = ({ r }: GomokuRecord): Markup =>
  game.claimedThisGame
    ? html`<p class="bd-paid">本局金币已领取</p>`
    : html`<button type="button" class="btn btn-primary wide" ${use('claim')}>领取本局 +${coinsFor(r)} 金币</button>`;

/** A game that pays nothing may come after others whose coins still wait, and lapse at midnight. */
function daysCoins(): Markup {
  const pending = gomokuCoins.pending();
  return pending
    ? html`<button type="button" class="btn btn-primary wide" ${useWith('claim', 'of', 'day')}>领取 +${pending} 金币</button>`
    : html`<p class="bd-paid">今日奖励已领完</p>`;
}
