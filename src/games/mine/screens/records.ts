import { html, type Markup } from '../../../core/markup/html';
import { fmt } from '../../shared/fmt';
import { resultMark } from '../../shared/parts';
import { use, useWith } from '../controls';
import { hist, type MineRecord } from '../history';
import { four, why } from './parts';

export function listBody(): Markup {
  const games = hist();
  return html`${
    games.length
      ? html`<div class="list inset">${games.map(row)}</div>`
      : html`<p class="bd-none">还没有扫雷记录。开一局会留在这里。</p>`
  }${BACK}`;
}

const BACK = html`<button type="button" class="btn wide" ${use('back')}>返回</button>`;

const row = (game: MineRecord, i: number): Markup => html`
  <button type="button" class="row bd-record" ${useWith('detail', 'i', i)}>
    ${resultMark(game.r)}
    <span class="row-main"><b>${game.d} · ${game.w}×${game.w}</b><small>${game.reason}</small></span>
    <span class="bd-go">›</span>
  </button>`;

export function detailBody(game: MineRecord): Markup {
  const { w, m, sec, reward, p, a, pf, af, reason, ps, ms, as } = game;
  return html`<div class="bd-info">
      ${resultMark(game.r)}
      <span><b>${w}×${w} · ${m} 雷</b><small>用时 ${fmt(1000 * sec)} · ${reward ? `获得 ${reward} 金币` : '无金币'}</small></span>
    </div>
    ${four([
      [p, '你翻完'],
      [a, '芷歌翻完'],
      [pf, '你插旗'],
      [af, '芷歌插旗'],
    ])}
    ${why('为什么是这个结果', reason || '记录没有保存判断依据。')}
    ${
      ps &&
      ms &&
      html`${why('双方最终棋盘', '红旗✓表示插对，✕表示插错；灰格里的小红点是雷，小绿圈是安全格。芷歌的雷图只在结算后回看。')}
      <div class="mi-truth">
        <span>你的棋盘<canvas id="minePTruth" role="img" aria-label="你的终局"></canvas></span>
        ${as && html`<span>芷歌的棋盘<canvas id="mineATruth" role="img" aria-label="芷歌的终局"></canvas></span>`}
      </div>`
    }
    <button type="button" class="btn wide" ${use('list-back')}>返回记录</button>`;
}
