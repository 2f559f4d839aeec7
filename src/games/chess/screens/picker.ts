import { html, type Markup } from '../../../core/markup/html';
import { goRow, levelButton } from '../../shared/parts';
import { use, useWith } from '../controls';
import { hist } from '../history';
import { DIFFICULTIES, LEVEL_TEXTS } from '../levels';

export function pickerBody(): Markup {
  const games = hist().length;
  return html`<div class="bd-lead">
      <h2>选择本局难度</h2>
      <p>难度选定后本局有效，中途不会改变；退出重进才可以重新选。</p>
    </div>
    <div class="bd-levels">
      ${DIFFICULTIES.map((key) =>
        levelButton({ key, ...LEVEL_TEXTS[key] }, useWith('diff', 'd', key)),
      )}
    </div>
    <div class="list inset">
      ${goRow(use('list'), '对局记录', games ? `最近 ${games} 局 · 可回看棋谱` : '还没有对局')}
      ${goRow(use('rules'), '中国象棋完整规则', '走子、蹩马腿、塞象眼、炮隔子、将帅照面')}
    </div>
    <p class="bd-note">前 3 局计金币：胜 +10、负 +5。每局双方各有 3 次悔棋，必须对方同意；棋盘会用撤回箭头和图标标出要收回的双方落子。</p>`;
}
