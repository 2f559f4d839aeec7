/*
 * Draws the list of all levels with what each one asks and brings.
 */
import { html, type Markup } from '../../../core/markup/html';
import { LEVEL_PERKS } from '../../../core/rules/level-perks';
import { LEVEL_GATES, LEVELS } from '../../../core/rules/levels';
import { levelDrawing } from './drawings';

/** Frames that come with a level. */
const FRAMES: Readonly<Record<number, string>> = {
  1: '；注册自带默认细环',
  2: '；解锁头像框「静态细环」',
  4: '；解锁头像框「流光环」',
};

/** All levels on one stem, those that are reached in bloom. */
export function planHTML(reached: number): Markup {
  // With 3 reached, levels 1 to 3 get the class on. Gates and frames are looked up by the level
  // itself, perks by position, hence lv - 1 there. Levels 3, 5 and 6 have no entry in FRAMES.
  return html`
    <ol class="lvl-plan">
      ${LEVELS.map(
        ({ lv, name, need }) => html`
          <li class="lvl-step lv-${lv}${lv <= reached && ' on'}">
            <span class="lvl-node">${levelDrawing(lv)}</span>
            <div>
              <h3>LV${lv} · ${name}<small>${need} 经验</small></h3>
              <p><b>解锁条件</b>${LEVEL_GATES[lv]?.text ?? '注册即可，无需额外条件'}</p>
              <p><b>等级特权</b>${LEVEL_PERKS[lv - 1]}${FRAMES[lv]}</p>
            </div>
          </li>`,
      )}
    </ol>`;
}
