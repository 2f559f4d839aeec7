/*
 * Registers the game and its list of finished games with the hub as soon as it is imported.
 * Opening goes through `G.Jungle`, so the game's room is fetched on demand.
 */
import cover from '../../assets/art/games/cover-jungle.svg';
import { G } from '../../core/base/app';
import { html } from '../../core/markup/html';
import { addGame } from '../hub/games';
import { history } from './history';
import { jungle } from './index';

const REPLAY = html`<span class="go">点击回看棋盘</span>`;
const NO_BOARD = html`<span>旧记录无棋盘</span>`;

addGame({
  control: 'jungle',
  drawing: 'paw',
  cover,
  title: '和芷歌下斗兽棋',
  text: '七路九行 · 四档难度 · 每局 3 次悔棋',
  tag: '正式版',
  label: '斗兽棋',
  note: '斗兽棋支持四档难度和每局 3 次悔棋',
  records: {
    control: 'jdetail',
    // The spread comes first, so that an empty level is replaced by 普通.
    all: () =>
      history().map((game) => ({
        ...game,
        d: game.d || '普通',
        more: game.snap ? REPLAY : NO_BOARD,
      })),
    open: (i, onClose) => G.Jungle?.showHistoryDetail?.(i, { onClose }),
  },
  room: jungle,
  open: ({ show }) => G.Jungle?.open?.({ onClose: show }),
});
