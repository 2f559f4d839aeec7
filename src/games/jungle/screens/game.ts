import { attr, html, type Markup } from '../../../core/markup/html';
import { fmt } from '../../shared/fmt';
import { sayBox } from '../../shared/parts';
import { boardHTML } from '../board-view';
import { use } from '../controls';
import { game } from '../game';

/** `dock`: a question about a move. */
export function gameBody(dock: Markup | false | undefined): Markup {
  const { thinking, speech, moveCount, undoLeft } = game;
  return html`${sayBox('jgSay', speech, undefined, { look: thinking ? 'thinking' : '' })}
    <div class="jg-line">
      <b id="jgStatus" role="status">${statusLine()}</b>
      <span id="jgTimer">${clock()}</span><span id="jgMoves">${moveCount} 手</span>
    </div>
    <div class="jg-side"><i></i>芷歌 · 青方<span>上方兽穴</span></div>
    ${boardHTML(game)}
    <div class="jg-side you"><i></i>你 · 赤方<span>下方兽穴</span></div>
    <div class="bd-tools four">
      <button type="button" id="jgUndo" class="btn ${!mayAskUndo() && 'off'}" ${use('undo')}${attr('disabled', !mayAskUndo())}>悔棋 ${undoLeft}</button>
      <button type="button" class="btn" ${use('restart')}>重开</button>
      <button type="button" class="btn" ${use('resign')}${attr('disabled', game.winner !== '')}>认输</button>
      <button type="button" class="btn" ${use('back')}>退出</button>
    </div>
    <div class="jg-ask-dock" id="jgAskDock">${dock}</div>
    <p class="jg-hint">先点自己的棋子，再点发亮的格子；红点是可吃子。动物头代表兵种。</p>`;
}

function statusLine(): Markup | string {
  if (game.winner) return game.winner === 'r' ? '你赢了' : '芷歌赢了';
  if (!game.thinking) return game.turn === 'r' ? '轮到你' : '芷歌走子';
  return html`芷歌在思考<span class="bd-dots" role="img" aria-label="芷歌正在思考"><i></i><i></i><i></i></span>`;
}

export const mayAskUndo = (): boolean =>
  !game.winner && !game.thinking && !game.undoing && game.undoStack.length > 0 && game.undoLeft > 0;

/** How long the game has taken. */
export const clock = (): string => fmt((game.endedAt || Date.now()) - game.startedAt);
