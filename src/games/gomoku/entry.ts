/*
 * Enters the game in the hub's list, with its cover, its coin state and its finished games as
 * records.
 */
import cover from '../../assets/art/games/cover-gomoku.svg';
import { G } from '../../core/base/app';
import { html } from '../../core/markup/html';
import { addGame } from '../hub/games';
import { gomokuHistory } from './history';
import { coinPending } from './reward';

const REPLAY = html`<span class="go">点击回看棋谱</span>`;

addGame({
  control: 'gomoku',
  drawing: 'grid',
  cover,
  title: '和芷歌下五子棋',
  text: '15×15 棋盘 · 前 3 局胜 +10、负 +5，之后可继续对局',
  label: '五子棋',
  coins: coinPending,
  records: {
    control: 'detail',
    all: () => gomokuHistory().map((game) => ({ ...game, d: game.d || '随机', more: REPLAY })),
  },
  // Looked up only when the game is opened; nothing happens while `G.Games` has no `gomoku`.
  open: () => G.Games?.gomoku?.(),
});
