import { html, type Markup } from '../../../core/markup/html';
import { goRow, RESULT_SIGNS } from '../../shared/parts';
import { use, useWith } from '../controls';
import { history, type JungleRecord } from '../history';
import { DIFFS, diffName, LEVEL_TEXTS, type LevelKey } from '../levels';

const SHOWN = 3;

export function pickerBody(): Markup {
  const games = history().slice(0, SHOWN);
  const levels = Object.keys(DIFFS) as LevelKey[];
  return html`<div class="bd-lead soft">
      <h2>和芷歌下一盘斗兽棋</h2>
      <p>七路九行，象狮虎豹狼狗猫鼠依次相吃，鼠可吃象；狮虎能跳河，鼠能下水。进入对方兽穴，或吃光对方棋子，就赢下这一局。</p>
      <div class="jg-water"><i></i>河界会挡住不会水的棋子</div>
    </div>
    <div class="bd-levels">${levels.map(levelHTML)}</div>
    <div class="list inset">
      ${goRow(use('rules'), '规则与悔棋', '每局 3 次悔棋 · 纯对局，不发金币')}
    </div>
    ${
      games.length > 0 &&
      html`<div class="bd-records"><h3>最近战绩</h3><div class="list inset">${games.map(recordHTML)}</div></div>`
    }
    <p class="bd-note">正式版功能。斗兽棋只记录胜负，不结算金币。</p>`;
}

function levelHTML(key: LevelKey, strength: number): Markup {
  const [tag, text] = LEVEL_TEXTS[key];
  const bars = [0, 1, 2, 3].map((bar) => html`<i class="${bar <= strength && 'lit'}"></i>`);
  return html`
    <button type="button" class="bd-level ${key}" ${useWith('diff', 'd', key)}>
      <span class="row-main"><b>${diffName(key)}<em>${tag}</em></b><small>${text}</small></span>
      <span class="jg-bars">${bars}</span>
    </button>`;
}

function recordHTML({ r, d, n, snap }: JungleRecord, i: number): Markup {
  return html`
    <button type="button" class="row" ${useWith('hist', 'i', i)}>
      <span class="row-main"><b>${RESULT_SIGNS[r]} · ${d} · ${n} 手</b></span>
      <span class="bd-go ${!snap && 'none'}">${snap ? '复盘 ›' : '无棋谱'}</span>
    </button>`;
}
