import { type Screen as Drawn, gameLayer } from '../shared/game-layer';
import { draw } from './board-view';
import { cards } from './cards';
import { mark } from './controls';
import { diffLabel } from './levels';
import { gameBody } from './screens/game';
import { listBody, listSub } from './screens/list';
import { pickerBody } from './screens/picker';
import { replayBody, replaySub } from './screens/replay';
import { isPlaying, type Screen, stage } from './stage';

const TITLE = '和芷歌下中国象棋';

const SCREENS: Readonly<Record<Screen, () => Drawn>> = {
  pick: () => ({ title: TITLE, sub: '先选择本局难度', body: pickerBody() }),
  game: () => ({ title: TITLE, sub: `你执红先行 · 难度：${diffLabel()}`, body: gameBody() }),
  list: () => ({ title: '象棋对局记录', sub: listSub(), body: listBody() }),
  detail: () => ({
    title: '象棋对局详情',
    sub: replaySub(stage.record),
    body: replayBody(stage.record),
  }),
};

export const { layer, render, addManners } = gameLayer({
  prefix: 'ch',
  label: '中国象棋',
  mark,
  cards,
  view: () => stage.view,
  screen: () => SCREENS[stage.view](),
  isPlaying,
  drawBoards: draw,
});

export function show(view: Screen): void {
  stage.view = view;
  layer.open();
}
