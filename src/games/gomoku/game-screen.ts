/*
 * Draws the game from the shared state: her words, the board, the status, the tools and the past
 * games. Nothing is changed here; which buttons are off and what they say follows from the state
 * at the moment of drawing.
 */
import { attr, html, type Markup } from '../../core/markup/html';
import { historyCards } from '../hub/history';
import { coinSlot } from '../shared/coin-slot';
import { sayBox } from '../shared/parts';
import { use, useWith } from './controls';
import { gomokuCoins } from './reward';
import { gomokuState as game } from './state';

export function gameBody(): Markup {
  // While her request to take back is open it is still her turn, but she waits for the member
  // instead of thinking.
  const isThinking = !game.over && game.turn === 'a' && !game.pendingUndo;
  return html`
    ${sayBox('gmSay', game.bubble, '对局中的一句话', { look: isThinking ? 'thinking' : '' })}
    <div class="bd-facts"><span>你执黑</span><span>先连成五颗获胜</span><span>输赢都计一局</span></div>
    <div class="bd-board" data-in-play><canvas id="gmBoard" role="img" aria-label="棋盘"></canvas></div>
    <div id="gmStatus" class="bd-status" role="status">${statusLine()}</div>
    <div id="gmPendingSlot">${game.over && coinSlot(gomokuCoins, useWith('claim', 'of', 'day'))}</div>
    <div class="bd-tools two">
      ${undoButton()}${drawButton()}
      <button type="button" class="btn across" ${use('restart-ask')}>重新开始</button>
      <button type="button" class="btn quiet across" ${use('resign')}${attr('disabled', game.over)}>认输</button>
    </div>
    <p class="bd-note">每日前 3 局计金币：胜 +10、负 +5（和棋按 +5 参与奖）；超出 3 局仍可继续下棋，不再产生金币奖励。每局双方各可悔棋 3 次，需对方同意，失败也计次。棋盘上的红点会标出这次要撤回的双方落子。</p>
    <div class="bd-records">
      <h3>最近对局<small>只保存在这台设备</small></h3>
      ${historyCards()}
    </div>`;
}

const ENDS = { win: '你赢了这一局', lose: '芷歌赢了这一局', draw: '平局' };

function statusLine(): string {
  // `finish` sets the record, and from then on it decides the line, whoever's turn it was.
  if (game.record) return ENDS[game.record.r];
  return game.turn === 'p' ? '轮到你落子' : '芷歌在想下一步……';
}

function undoButton(): Markup {
  const { undoLeftP } = game;
  const isFree = !game.over && game.turn === 'p' && !game.undoBusy;
  // A take-back removes a pair of stones, so a single stone on the board keeps the button off even
  // with all tries left.
  const off = !isFree || !undoLeftP || game.undoLockP || game.moves.length < 2;
  const left = undoLeftP ? `剩 ${undoLeftP} 次` : '已用完';
  return html`<button type="button" id="gmUndoBtn" class="btn ${off && 'off'}" ${use('undo')}${attr('disabled', off)}>悔棋<small id="gmUndoLeft">${left}</small></button>`;
}

function drawButton(): Markup {
  const off = game.over || game.drawAsked;
  // The end of the game goes before an earlier request for a draw, which would otherwise still be
  // shown.
  const label = game.over
    ? '本局结束'
    : game.drawAsked
      ? '平局已申请'
      : html`申请平局<small>每局一次</small>`;
  return html`<button type="button" class="btn ${off && 'off'}" ${use('draw')}${attr('disabled', off)}>${label}</button>`;
}
