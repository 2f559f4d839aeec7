import '../shared/board/sheets';
import './hub.css';
import '../gomoku/gomoku.css';
import { byId } from '../../core/dom';
import { html, type Markup } from '../../core/html';
import { createLayer } from '../../shell/layer';
import { drawBoards } from '../gomoku/board-view';
import { gameBody } from '../gomoku/game-screen';
import { gomokuHistory } from '../gomoku/history';
import { LEVELS } from '../gomoku/levels';
import { pickBody } from '../gomoku/pick-screen';
import { replayBody, replaySub } from '../gomoku/replay';
import { gomokuState } from '../gomoku/state';
import { cardPlace } from '../shared/cards';
import { attendCards } from '../shared/cards-in-sight';
import { gameHead } from '../shared/parts';
import { gm, useControl } from './controls';
import { countRecords, historyCards } from './history';
import { hubBody } from './hub-screen';
import { stage } from './stage';

type Drawn = readonly [title: string, sub: string, body: Markup];

const GOMOKU = '和芷歌下五子棋';

const SCREENS: Readonly<Record<typeof stage.view, () => Drawn>> = {
  hub: () => ['小游戏', '五个小游戏，都和芷歌有关', hubBody()],
  list: () => [
    '对局记录',
    countRecords() ? '只保存在这台设备 · 点开回看完整棋谱' : '还没有对局记录',
    html`<div class="bd-records">${historyCards()}</div>`,
  ],
  pick: () => [GOMOKU, '先选择本局难度', pickBody()],
  game: () => {
    const level = LEVELS[gomokuState.difficulty].label;
    return [GOMOKU, `你执黑先行 · 难度：${level}`, gameBody()];
  },
  detail: () => {
    const record = gomokuHistory()[stage.detail];
    return ['对局详情', record ? replaySub(record) : '', record ? replayBody(record) : html``];
  },
};

export const layer = createLayer({
  id: 'gmLayer',
  label: '小游戏',
  draw() {
    const [title, sub, body] = SCREENS[stage.view]();
    const music = html`<button type="button" class="bd-music ${!stage.bgmOn && 'off'}" ${gm('music')} aria-label="背景音乐">音乐</button>`;
    return html`<div class="bd-layer">
      ${gameHead({ prefix: 'gm', back: gm('back'), title, sub, more: music })}
      <div class="bd-body" id="gmBody" data-key="${stage.view}">${body}</div>
      ${cards.card?.draw()}
    </div>`;
  },
  enter(left) {
    useControl('entered');
    left.addEventListener('abort', () => useControl('left'));
  },
  back: () => (cards.card ? cards.close() : useControl('back')),
  taps: { mark: 'data-gm', run: useControl },
});

const cards = cardPlace({ useControl, changed: paint });
export const { open: openCard, close: closeCard } = cards;

/** Shows the hub or the game as it stands now. */
export function paint(): void {
  layer.paint();
  drawBoards();
  attendCards(byId('gmLayer'), cards.card);
}

export function show(view: typeof stage.view): void {
  stage.view = view;
  layer.open();
  paint();
}
