import { attr, html, type Markup } from '../../../core/markup/html';
import { coinSlot } from '../../shared/coin-slot';
import { goRow, sayBox } from '../../shared/parts';
import { chessCoins } from '../coins';
import { use } from '../controls';
import { game } from '../game';
import { aiLevel } from '../levels';
import { at, checkedSide, pieceName } from '../rules';

export function gameBody(): Markup {
  const isThinking = !game.over && game.turn === 'b' && game.aiThinking;
  const thinking = isThinking && 'thinking';
  const check = !game.over && checkedSide() && 'check';
  return html`${sayBox('chSay', game.bubble, '对局中的一句话', { look: `ch-say ${thinking || ''}` })}
    <div class="bd-facts"><span>你执红</span><span>红先黑后</span><span>将死或困毙即胜</span></div>
    <div class="ch-board-wrap bd-board" data-in-play>
      <canvas id="chBoard" role="img" aria-label="棋盘"></canvas>
      <span id="chCheckStamp" class="ch-stamp" aria-hidden="true">将 军</span>
    </div>
    <div id="chStatus" class="bd-status ${check} ${thinking}" role="status">${statusLine()}</div>
    <div id="chPendingSlot">${game.over && coinSlot(chessCoins, use('claim'))}</div>
    <div class="bd-tools">
      <button type="button" id="chUndo" class="btn ${!mayAskUndo() && 'off'}" ${use('undo')}${attr('disabled', !mayAskUndo())}>悔棋<small id="chUndoLeft">${game.undoLeftP ? `剩 ${game.undoLeftP} 次` : '已用完'}</small></button>
      <button type="button" class="btn" ${use('restart')}>重新开始</button>
      <button type="button" class="btn" ${use('resign')}${attr('disabled', game.over)}>认输</button>
    </div>
    <div class="list inset bd-rules">
      ${goRow(use('rules'), '查看完整规则', '马蹩腿 · 相塞眼 · 炮隔子 · 将帅照面', '›')}
    </div>
    <p class="bd-note">落子后金色小点是这枚子的可走位置；走到不能去的地方会抖一下并提示原因。被将军、被将死或困毙都会在状态栏说明。</p>`;
}

function statusLine(): Markup | string {
  if (game.over) return game.result;
  const checked = checkedSide();
  if (checked) return checked === 'r' ? '你被将军了 · 必须应将' : '芷歌被将军了';
  if (game.turn === 'r') return game.selected ? selectedLine(game.selected) : '轮到你走子';
  if (!game.aiThinking) return '芷歌在想下一步……';
  const words = aiLevel() === 3 ? '噩梦模式正在认真想下一步' : '芷歌在想下一步';
  return html`${words}<span class="bd-dots"><i></i><i></i><i></i></span>`;
}

function selectedLine({ x, y }: { x: number; y: number }): string {
  const count = game.targets.length;
  const how = count ? '（金色小点）' : '（暂时被别住）';
  return `已选 ${pieceName(at(x, y))} · 可走 ${count} 处${how}`;
}

const mayAskUndo = (): boolean =>
  !game.over &&
  game.turn === 'r' &&
  game.undoLeftP > 0 &&
  !game.undoLockP &&
  game.moves.length >= 2 &&
  !game.pendingUndo &&
  !game.undoBusy;
