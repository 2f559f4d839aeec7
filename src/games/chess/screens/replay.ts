import { fmtTime } from '../../../core/base/time';
import { html, type Markup } from '../../../core/markup/html';
import { resultMark, sayBox } from '../../shared/parts';
import { use } from '../controls';
import { endReasonText } from '../end-reason';
import { evalGame } from '../her-words';
import type { ChessRecord } from '../history';
import { moveBrief } from '../move-text';
import { isBlack, isRed } from '../rules';
import { resultOf } from './list';

const RESULTS = { win: '你赢了', lose: '芷歌赢了', draw: '和棋' };

export const replaySub = (game: ChessRecord): string =>
  `${RESULTS[resultOf(game)]} · ${game.n} 手 · ${game.d}`;

/** The finished game whose moves stand on the board again. */
export function replayBody(game: ChessRecord): Markup {
  return html`<div class="bd-info">
      ${resultMark(resultOf(game))}
      <span><b>${RESULTS[resultOf(game)]} · ${fmtTime(game.t)}</b><small>${game.n} 手 · 难度：${game.d}</small></span>
    </div>
    <div class="bd-why" id="chReasonBox"><b>这局的判断依据</b><span id="chReasonText">${reason(game)}</span></div>
    ${lastMoves(game)}
    ${comment(game)}
    <div class="bd-board bd-still"><canvas id="chBoardDetail" role="img" aria-label="终局"></canvas></div>
    <button type="button" class="btn wide" ${use('list')}>返回对局列表</button>`;
}

/** Games from before reasons were kept are judged by their last position. */
function reason(game: ChessRecord): string {
  return (
    game.reason ||
    `${endReasonText(game.r)}（这条旧记录没有保存当时的结算文案，以上是按最后棋谱回放补出的判断。）`
  );
}

function lastMoves({ mv }: ChessRecord): Markup | null {
  const last = (isSides: (piece: string) => boolean) => {
    const ply = mv?.findLast(({ p }) => isSides(p));
    return ply && { ...ply, from: ply.f, to: ply.t };
  };
  const briefs = [moveBrief(last(isRed), '你'), moveBrief(last(isBlack), '芷歌')].filter(Boolean);
  if (!briefs.length) return null;
  return html`<div class="bd-why">
    <b>最后两步</b>${briefs.map((brief, i) => [i > 0 && html`<br>`, brief])}
  </div>`;
}

function comment(game: ChessRecord): Markup {
  if (game.by === 'resign') {
    const words = '“你认输了，这局我就不做绝杀分析了。棋还在，下次多撑几手。”';
    return sayBox('chComment', words, '认输局不复盘', { name: '芷歌想说的' });
  }
  return sayBox('chComment', evalGame(game.r, game.n), '看完棋谱后说的', {
    name: '芷歌对本局的评价',
  });
}
