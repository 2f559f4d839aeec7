/*
 * Handles the member's taps on the board. `select` stores a piece and its moves in `game`, and the
 * next tap is looked up among those targets first; whatever fits nothing is refused with a toast,
 * a sound and a shake.
 */
import { byId } from '../../core/markup/dom';
import { toast } from '../../shell/frame/toast';
import { DEN, isRiver } from './board';
import { game, unselect } from './game';
import { render } from './layer';
import { allMoves } from './moves';
import { playMove } from './play';
import { playSfx } from './sounds';
import { cards } from './stage';

/** A tap on the board: picks a piece, moves it, or says why not. */
export function tapCell(cell: number): void {
  const isWaiting = game.winner || game.thinking || game.undoing || cards.card;
  if (isWaiting || game.turn !== 'r') return;
  const move = game.targets.find(({ to }) => to === cell);
  if (move) playMove(move);
  else if (cell === game.selected) unselect();
  else if (game.board[cell]?.[0] === 'r') select(cell);
  else refuse(cell);
  render();
}

function select(cell: number): void {
  // Below 0 nothing was selected; changing from one piece to another leaves her speech alone.
  if (game.selected < 0) game.speech = '我看看这一步。';
  game.selected = cell;
  game.targets = allMoves(game.board, 'r').filter(({ from }) => from === cell);
}

function refuse(cell: number): void {
  toast(game.selected < 0 ? whyNotPicked(cell) : whyNotThere(cell));
  playSfx('invalid');
  shakeCell(cell);
}

const whyNotPicked = (cell: number): string =>
  game.board[cell]
    ? '这是芷歌的棋子，先点你自己的棋子。'
    : '先点一枚你自己的棋子，再点可以走到的格子。';

function whyNotThere(cell: number): string {
  // The special reasons come first: for all but the rat, an occupied river cell is explained by
  // the water, not by the piece on it.
  if (cell === DEN.r) return '这是你自己的兽穴，棋子不能站上去。';
  if (isRiver(cell) && game.board[game.selected] !== 'rR') {
    return '只有鼠能下水，其他棋子不能进河界。';
  }
  if (game.board[cell]) return '这一步吃不过对方，换一枚棋子或换个落点。';
  return '这枚棋子不能走到这里。';
}

function shakeCell(cell: number): void {
  // `boardHTML` draws one child a cell in board order, so the cell is its index.
  const shaken = byId('jgGrid')?.children[cell];
  if (!(shaken instanceof HTMLElement)) return;
  shaken.classList.remove('jg-shake');
  // The browser has to see it gone, or it would not shake anew.
  void shaken.offsetWidth;
  shaken.classList.add('jg-shake');
}
