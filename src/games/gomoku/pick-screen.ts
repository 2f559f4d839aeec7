/*
 * Builds the choice of level: one button for each entry of `LEVELS`, in that order, with the
 * level's key handed to the `diff` control.
 */
import { html, type Markup } from '../../core/markup/html';
import { levelButton } from '../shared/parts';
import { useWith } from './controls';
import { LEVELS } from './levels';

export const pickBody = (): Markup => html`
  <div class="bd-lead"><h2>选择本局难度</h2><p>选完本局内不会更改，退出后重新进入可再选</p></div>
  <div class="bd-levels">
    ${Object.values(LEVELS).map((level) => levelButton(level, useWith('diff', 'd', level.key)))}
  </div>`;
