/*
 * Asks before a game is drawn, resigned, restarted or left, and carries out the draw and the
 * resignation. Each question opens a card whose two buttons name controls, so nothing in the game
 * changes until one is tapped. The answers check the state again, because they run later than the
 * question.
 */
import { toast } from '../../shell/frame/toast';
import { openCard, paint } from '../hub/layer';
import { showHub } from '../hub/open';
import { ask } from './ask';
import { findWins } from './engine/board';
import { finish } from './finish';
import { LEVELS } from './levels';
import { gomokuState as game, liveBoard } from './state';

/**
 * Counts the stones of both sides: five each.
 */
const DRAW_FROM = 10;

export function askDraw(): void {
  const stones = game.moves.length;
  const board = liveBoard();
  if (game.over || game.drawAsked) return;
  if (stones < DRAW_FROM) {
    toast(`才下了 ${stones} 手，现在还没到能和棋的时候`);
  } else if (findWins(board, 1).length || findWins(board, 2).length) {
    toast('现在已经有一方要连成五子了，这局不能平');
  } else {
    openCard({
      draw: ask(
        '向芷歌申请平局？',
        '每局只有一次申请机会，芷歌可能同意，也可能拒绝。被拒绝后这一局就不能再申请平局了，但可以继续下完。',
        ['继续下', 'draw-no'],
        ['发送申请', 'draw-yes'],
      ),
    });
  }
}

/** She makes up her mind at once. */
export function answerDraw(): void {
  if (game.over || game.drawAsked) return;
  // Set before the dice fall, so a refusal uses up the one request of this game; `newGame` clears
  // it.
  game.drawAsked = true;
  if (Math.random() < LEVELS[game.difficulty].acceptsDraw) {
    finish('draw', 'draw');
    return;
  }
  game.bubble = '我还想再下几手。这局先不判和，好吗？';
  toast('芷歌拒绝了平局申请，本局不能再申请');
  paint();
}

export function askResign(): void {
  if (game.over) return;
  openCard({
    draw: ask(
      '确定要认输吗？',
      '认输会立刻结束这一局，按负局记录，并计入今天的对局奖励。不需要芷歌同意。',
      ['继续下', 'resign-no'],
      ['确认认输', 'resign-yes'],
    ),
  });
}

export function doResign(): void {
  // A game that is already over keeps its first result.
  if (!game.over) finish('lose', 'resign');
}

export function askRestart(): void {
  openCard({
    draw: ask(
      '重新开始这一局？',
      '当前棋盘、悔棋次数和对局进度都会清空，本局不会计入奖励。',
      ['取消', 'restart-no'],
      ['重新开始', 'restart-yes'],
    ),
  });
}

/** The way back from the board. */
export function askConfirmBack(): void {
  // A finished game has nothing left to lose, so the hub opens without a question.
  if (game.over) {
    showHub();
    return;
  }
  openCard({
    draw: ask(
      '是否返回小游戏主页',
      '当前对局还没结束，返回后本局不会计入奖励。',
      ['继续对局', 'cancel-back'],
      ['返回主页', 'confirm-back'],
    ),
  });
}
