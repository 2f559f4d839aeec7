/*
 * Shows a finished game from its record: result, time, reason, her comment and a canvas for the
 * final board. The canvas leaves here empty; only its id and label are set.
 */
import { fmtTime } from '../../core/base/time';
import { html, type Markup } from '../../core/markup/html';
import { resultMark, sayBox } from '../shared/parts';
import { evalGame } from './comment';
import { use } from './controls';
import type { GomokuRecord } from './history';

const RESULTS = { win: '你赢了', lose: '芷歌赢了', draw: '和棋' };
/**
 * Keyed by how the game ended; the empty key stands for one played out on the board.
 */
const CAPTIONS = { resign: '认输局不复盘', draw: '你申请的平局', '': '看完棋谱后说的' };

/**
 * Empty parts drop out with their dot: a win in 9 moves without a level reads 你赢了 · 9 手.
 */
export const replaySub = ({ r, n, d }: GomokuRecord): string =>
  [RESULTS[r], `${n} 手`, d].filter(Boolean).join(' · ');

export function replayBody(game: GomokuRecord): Markup {
  const { r, t, n, d, by, reason } = game;
  return html`
    <div class="bd-info">
      ${resultMark(r)}
      <span><b>${RESULTS[r]} · ${fmtTime(t)}</b><small>${n} 手${d && ` · 难度：${d}`}</small></span>
    </div>
    ${reason && html`<div class="bd-why"><b>这局的记录</b>${reason}</div>`}
    ${sayBox('gmComment', evalGame(game), CAPTIONS[by], { name: '芷歌对本局的评价' })}
    <div class="bd-board bd-still"><canvas id="gmBoardDetail" role="img" aria-label="终局棋盘"></canvas></div>
    <button type="button" class="btn wide" ${use('detail-back')}>返回对局列表</button>`;
}
