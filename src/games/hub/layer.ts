/*
 * Assembles the hub's layer from its own two screens and gomoku's three. `stage.view` picks the
 * one to draw, so `show` sets it before it opens the layer and paints.
 */
import '../shared/board/sheets';
import './hub.css';
import { html, type Markup } from '../../core/markup/html';
import { cardPlace } from '../shared/cards';
import { gameLayer, type Screen } from '../shared/game-layer';
import { mark, use } from './controls';
import { games } from './games';
import { gomoku } from './gomoku';
import { countRecords, historyCards } from './history';
import { hubBody } from './hub-screen';
import { stage } from './stage';

/**
 * Indexed by the count itself: 3 games give 三, and ten is the last it can name.
 */
const NUMBERS = '零一二三四五六七八九十';

const SCREENS = {
  hub: (): Screen => ({
    title: '小游戏',
    sub: `${NUMBERS[games.length]}个小游戏，都和芷歌有关`,
    body: hubBody(),
  }),
  list: (): Screen => ({
    title: '对局记录',
    sub: countRecords() ? '只保存在这台设备 · 点开回看完整棋谱' : '还没有对局记录',
    body: html`<div class="bd-records">${historyCards()}</div>`,
  }),
};

const musicButton = (): Markup =>
  html`<button type="button" class="bd-music ${!stage.bgmOn && 'off'}" ${use('music')} aria-label="背景音乐">音乐</button>`;

const cards = cardPlace();
export const { open: openCard, close: closeCard } = cards;

/** `paint` shows the hub or the game as it stands now. */
export const {
  layer,
  render: paint,
  addManners,
} = gameLayer({
  prefix: 'gm',
  label: '小游戏',
  mark,
  cards,
  view: () => stage.view,
  // Merged at each drawing, not at load: `gomoku` is unset until `addGomoku` has run, so the
  // callbacks below look it up late, too.
  screen: () => ({ ...{ ...SCREENS, ...gomoku.screens }[stage.view](), more: musicButton() }),
  isPlaying: () => gomoku.isPlaying(),
  drawBoards: () => gomoku.drawBoards(),
});

export function show(view: typeof stage.view): void {
  stage.view = view;
  layer.open();
  paint();
}
