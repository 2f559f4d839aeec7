import { fmtTime } from '../../../core/base/time';
import { html, type Markup } from '../../../core/markup/html';
import type { Result } from '../../shared/daily-coins';
import { recordRow } from '../../shared/parts';
import { use, useWith } from '../controls';
import { type ChessRecord, hist } from '../history';

/** Whatever else an old record says counts as lost. */
export const resultOf = ({ r }: ChessRecord): Result => (r === 'win' || r === 'draw' ? r : 'lose');

export const listSub = (): string =>
  hist().length ? '只保存在这台设备 · 点开回看完整棋谱' : '还没有对局记录';

export function listBody(): Markup {
  const games = hist();
  return html`${
    games.length
      ? html`<div class="list inset">${games.map(row)}</div>`
      : html`<p class="bd-none">还没有对局记录。下完一局会留在这里。</p>`
  }
    <button type="button" class="btn btn-primary wide" ${use('new-game')}>开一局新的</button>`;
}

const row = (game: ChessRecord, i: number): Markup =>
  recordRow({
    result: resultOf(game),
    title: '和芷歌的中国象棋',
    when: fmtTime(game.t),
    facts: [`难度 ${game.d}`, `手数 ${game.n}`],
    more: html`<span class="go">点击回看棋谱</span>`,
    control: useWith('detail', 'i', i),
  });
