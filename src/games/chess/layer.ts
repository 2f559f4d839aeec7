import { byId } from '../../core/dom';
import { html, type Markup } from '../../core/html';
import { createLayer } from '../../shell/layer';
import { attendCards } from '../shared/cards-in-sight';
import { gameHead } from '../shared/parts';
import { draw, replay } from './board-view';
import { cards } from './cards';
import { addControls, useControl } from './controls';
import { game } from './game';
import { diffLabel } from './levels';
import { gameBody } from './screens/game';
import { listBody, listSub } from './screens/list';
import { pickerBody } from './screens/picker';
import { replayBody, replaySub } from './screens/replay';
import { use } from './screens/use';
import { type Screen, stage } from './stage';

type Drawn = readonly [title: string, sub: string, body: Markup];

const SCREENS: Readonly<Record<Screen, () => Drawn>> = {
  pick: () => ['和芷歌下中国象棋', '先选择本局难度', pickerBody()],
  game: () => ['和芷歌下中国象棋', `你执红先行 · 难度：${diffLabel()}`, gameBody()],
  list: () => ['象棋对局记录', listSub(), listBody()],
  detail: () => ['象棋对局详情', replaySub(stage.record), replayBody(stage.record)],
};

export const layer = createLayer({
  id: 'chLayer',
  label: '中国象棋',
  draw() {
    const [title, sub, body] = SCREENS[stage.view]();
    return html`<div class="bd-layer">
      ${gameHead({ prefix: 'ch', back: use('back'), title, sub })}
      <div class="bd-body" id="chBody">${body}</div>
      ${cards.card?.draw()}
    </div>`;
  },
  enter: (left) => left.addEventListener('abort', () => useControl('left')),
  back: () => useControl('back'),
  taps: { mark: 'data-ch', run: useControl },
});

/** Another screen of the game, from its beginning. */
export function show(view: Screen): void {
  stage.view = view;
  layer.open();
  const body = byId('chBody');
  if (body) body.scrollTop = 0;
}

let said = '';

/** Shows the game as it stands now. */
export function render(): void {
  layer.paint();
  attendCards(layer.element, cards.card);
  draw();
  if (said === game.bubble) return;
  said = game.bubble;
  replay(byId('chSay'), 'pop', 300);
}

addControls({ changed: render });
