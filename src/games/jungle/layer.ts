import { html } from '../../core/html';
import { createLayer } from '../../shell/layer';
import { attendCards } from '../shared/cards-in-sight';
import { addControls, useControl } from './controls';
import { game, UNDOS } from './game';
import { diffName } from './levels';
import { gameBody } from './screens/game';
import { pickerBody } from './screens/picker';
import { use } from './screens/use';
import { cards, stage } from './stage';

export const layer = createLayer({
  id: 'jgLayer',
  label: '斗兽棋',
  draw() {
    const isGame = stage.view === 'game';
    const [sub, chip] = isGame
      ? [`${diffName(stage.level)} · 7×9`, `悔棋 ${game.undoLeft}/${UNDOS}`]
      : ['正式版 · 七路九行', '四档难度'];
    const { card } = cards;
    return html`<div class="bd-layer">
      <header class="nav bd-head">
        <button type="button" class="bd-back" ${use('back')} aria-label="返回">‹</button>
        <div class="nav-mid"><b class="nav-title">芷歌斗兽棋</b><span class="nav-sub" id="jgSub">${sub}</span></div>
        <div class="bd-head-end"><span class="jg-chip" id="jgChip">${chip}</span></div>
      </header>
      <div class="bd-body" id="jgBody" data-key="${stage.view}">${isGame ? gameBody(card?.isDocked && card.draw()) : pickerBody()}</div>
      ${!card?.isDocked && card?.draw()}
    </div>`;
  },
  enter(left) {
    useControl('entered');
    left.addEventListener('abort', () => useControl('left'));
  },
  back: () => (cards.card ? cards.close() : useControl('back')),
  taps: { mark: 'data-jg', run: useControl },
});

/** Shows the game as it stands now. */
export function render(): void {
  layer.paint();
  attendCards(layer.element, cards.card);
}

addControls({ changed: render });
