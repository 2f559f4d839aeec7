import { html, type Markup } from '../../../core/markup/html';
import { goRow, levelButton } from '../../shared/parts';
import { use, useWith } from '../controls';
import { hist } from '../history';
import { DIFFS, type LevelKey } from '../levels';

const TEXTS: Readonly<Record<LevelKey, readonly [text: string, tag: string]>> = {
  easy: ['9×9 · 10 雷', '适合先熟悉规则'],
  normal: ['16×16 · 30 雷', '常规挑战'],
  hard: ['16×16 · 45 雷 · 不公布雷位', '约 10 分钟一局 · 首胜 +20 金币'],
  random: ['正方形 12–14 边 · 雷密度约 12%–14%', '听天由命'],
};

export function pickerBody(): Markup {
  const games = hist().length;
  return html`<div class="bd-lead soft">
      <h2>规则</h2>
      <p>你和芷歌各有一张独立雷图，雷的位置不同，互不影响。她的棋盘单独显示，只看进度，不能反推你的雷。先翻开所有安全格，或先标出全部雷的一方获胜。踩雷不会输，但会冻结几秒；芷歌也会踩雷。</p>
    </div>
    <div class="bd-levels">${(Object.keys(DIFFS) as LevelKey[]).map(levelHTML)}</div>
    <div class="list inset">
      ${goRow(use('rules'), '扫雷完整规则', '数字含义 · 插旗 · 冻结 · 胜负判定', '›')}
      ${goRow(use('list'), '扫雷记录', games ? `最近 ${games} 局 · 可回看结果` : '还没有记录')}
    </div>
    <p class="bd-note">困难档今日首胜 +20 金币；输了不给金币，但可以继续玩。踩雷后只标记那一颗雷为“已排除”，其他雷仍然隐藏。</p>`;
}

function levelHTML(key: LevelKey): Markup {
  const [text, tag] = TEXTS[key];
  return levelButton({ key, label: DIFFS[key].label, text, tag }, useWith('diff', 'd', key));
}
