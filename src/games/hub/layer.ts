import '../shared/board/sheets';
import './hub.css';
import '../gomoku/gomoku.css';
import { html } from '../../core/html';
import { drawBoards } from '../gomoku/board-view';
import { gameBody } from '../gomoku/game-screen';
import { gomokuHistory } from '../gomoku/history';
import { LEVELS } from '../gomoku/levels';
import { pickBody } from '../gomoku/pick-screen';
import { replayBody, replaySub } from '../gomoku/replay';
import { gomokuState, isPlaying } from '../gomoku/state';
import { cardPlace } from '../shared/cards';
import { gameLayer, type Screen } from '../shared/game-layer';
import { mark, use, useControl } from './controls';
import { countRecords, historyCards } from './history';
import { hubBody } from './hub-screen';
import { stage } from './stage';

const GOMOKU = '和芷歌下五子棋';

const SCREENS: Readonly<Record<typeof stage.view, () => Screen>> = {
  hub: () => ({ title: '小游戏', sub: '五个小游戏，都和芷歌有关', body: hubBody() }),
  list: () => ({
    title: '对局记录',
    sub: countRecords() ? '只保存在这台设备 · 点开回看完整棋谱' : '还没有对局记录',
    body: html`<div class="bd-records">${historyCards()}</div>`,
  }),
  pick: () => ({ title: GOMOKU, sub: '先选择本局难度', body: pickBody() }),
  game: () => {
    const level = LEVELS[gomokuState.difficulty].label;
    return { title: GOMOKU, sub: `你执黑先行 · 难度：${level}`, body: gameBody() };
  },
  detail: () => {
    const record = gomokuHistory()[stage.detail];
    const [sub, body] = record ? [replaySub(record), replayBody(record)] : ['', html``];
    return { title: '对局详情', sub, body };
  },
};

const musicButton = () =>
  html`<button type="button" class="bd-music ${!stage.bgmOn && 'off'}" ${use('music')} aria-label="背景音乐">音乐</button>`;

const cards = cardPlace({ useControl, changed: () => paint() });
export const { open: openCard, close: closeCard } = cards;

/** `paint` shows the hub or the game as it stands now. */
export const { layer, render: paint } = gameLayer({
  prefix: 'gm',
  label: '小游戏',
  mark,
  useControl,
  cards,
  view: () => stage.view,
  screen: () => ({ ...SCREENS[stage.view](), more: musicButton() }),
  isPlaying,
  drawBoards,
});

export function show(view: typeof stage.view): void {
  stage.view = view;
  layer.open();
  paint();
}
