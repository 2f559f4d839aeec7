/*
 * Sets up the layer that shows the game. `screen` reads `stage` and `game` anew at each call and
 * returns either the choice of levels or the board, with the level's name and the undos left.
 */
import { html } from '../../core/markup/html';
import { gameLayer } from '../shared/game-layer';
import { mark } from './controls';
import { game, UNDOS } from './game';
import { diffName } from './levels';
import { gameBody } from './screens/game';
import { pickerBody } from './screens/picker';
import { cards, isPlaying, stage } from './stage';

export const { layer, render, addManners } = gameLayer({
  prefix: 'jg',
  label: '斗兽棋',
  mark,
  cards,
  view: () => stage.view,
  isPlaying,
  screen() {
    const title = '芷歌斗兽棋';
    const chip = (text: string) => html`<span class="jg-chip" id="jgChip">${text}</span>`;
    if (stage.view === 'pick') {
      return { title, sub: '正式版 · 七路九行', end: chip('四档难度'), body: pickerBody() };
    }
    // Only a docked card is drawn into the body here; any other leaves `gameBody` with a falsy
    // value.
    const { card } = cards;
    return {
      title,
      sub: `${diffName(stage.level)} · 7×9`,
      end: chip(`悔棋 ${game.undoLeft}/${UNDOS}`),
      body: gameBody(card?.isDocked && card.draw()),
    };
  },
});
