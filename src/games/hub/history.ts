import { fmtTime } from '../../core/base/time';
import { attr, html, type Markup } from '../../core/markup/html';
import { recordRow } from '../shared/parts';
import { mark } from './controls';
import { games, type PlayedGame } from './games';

/** The games that keep records, each with its own. */
const recorded = () =>
  games.flatMap(({ label = '', records }) =>
    records ? [{ label, control: records.control, played: records.all() }] : [],
  );

/** Of all games together. */
export const countRecords = (): number =>
  recorded().reduce((sum, { played }) => sum + played.length, 0);

/** Game by game, each with the newest on top. The first needs no heading while it is alone. */
export function historyCards(): Markup {
  const all = recorded();
  const hasHeadings = all.slice(1).some(({ played }) => played.length > 0);
  const filled = all.filter(({ played }) => played.length > 0);
  if (!filled.length) {
    return html`<p class="bd-note">还没有对局记录。下完一局会留在这里。</p>`;
  }
  return html`${filled.map(
    ({ label, control, played }) =>
      html`${hasHeadings && html`<h3>${label}</h3>`}<div class="list inset">${played.map(
        (game, i) => card(label, game, html`${attr(mark, control)}${attr('data-i', i)}`),
      )}</div>`,
  )}`;
}

function card(label: string, { r, t, n, d, more }: PlayedGame, control: Markup): Markup {
  return recordRow({
    result: r,
    title: `和芷歌的${label}`,
    when: fmtTime(t) || '未知时间',
    facts: [`难度 ${d}`, `手数 ${n}`],
    more,
    control,
  });
}
