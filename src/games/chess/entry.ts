/*
 * Adds Chinese chess to the hub's games; opening it passes the hub's `show` on as `onClose`.
 */
import cover from '../../assets/art/games/cover-chess.svg';
import { G } from '../../core/base/app';
import { addGame } from '../hub/games';
import { chess } from './index';

addGame({
  control: 'chess',
  drawing: 'chess',
  cover,
  title: '和芷歌下中国象棋',
  text: '完整走子与将军规则 · 四档难度 · 悔棋需对方同意',
  tag: '新开放',
  label: '中国象棋',
  room: chess,
  open: ({ show }) => G.Chess?.open({ onClose: show }),
});
