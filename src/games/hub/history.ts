import { html, type Markup } from '../../core/html';
import { fmtTime } from '../../core/time';
import { gomokuHistory } from '../gomoku/history';
import { history as jungleHistory } from '../jungle/history';
import type { Result } from '../shared/daily-coins';
import { recordRow } from '../shared/parts';
import { useWith } from './controls';

/** Of both games together. */
export const countRecords = (): number => gomokuHistory().length + jungleHistory().length;

/** Gomoku first, then jungle chess, each with the newest on top. */
export function historyCards(): Markup {
  const gomoku = gomokuHistory().map((game, i) =>
    card('五子棋', game, game.d || '随机', html`<span class="go">点击回看棋谱</span>`, 'detail', i),
  );
  const jungle = jungleHistory().map((game, i) => {
    const more = game.snap
      ? html`<span class="go">点击回看棋盘</span>`
      : html`<span>旧记录无棋盘</span>`;
    return card('斗兽棋', game, game.d || '普通', more, 'jdetail', i);
  });
  if (!gomoku.length && !jungle.length) {
    return html`<p class="bd-note">还没有对局记录。下完一局会留在这里。</p>`;
  }
  const list = (rows: Markup[]) => rows.length > 0 && html`<div class="list inset">${rows}</div>`;
  const heading = (name: string) => jungle.length > 0 && html`<h3>${name}</h3>`;
  return html`${gomoku.length > 0 && heading('五子棋')}${list(gomoku)}${heading('斗兽棋')}${list(jungle)}`;
}

function card(
  name: string,
  { r, t, n }: { r: Result; t: number; n: number },
  level: string,
  more: Markup,
  control: string,
  i: number,
): Markup {
  return recordRow({
    result: r,
    title: `和芷歌的${name}`,
    when: fmtTime(t) || '未知时间',
    facts: [`难度 ${level}`, `手数 ${n}`],
    more,
    control: useWith(control, 'i', i),
  });
}
