import { html, type Markup } from '../core/markup/html';
import { seasonAvatar } from './avatar';
import { levelOf } from './board/levels';
import type { BoardEntry } from './board/record';
import { num } from './numbers';

/** One of the best three. The second line begins with the level. */
export function topRow(entry: BoardEntry, i: number, line: string, unit: string): Markup {
  const { name, score, me } = entry;
  return html`
    <div class="sv-top-row ${me && 'me'}">
      <i>${i + 1}</i>${seasonAvatar(entry)}
      <span class="sv-top-tx"><b>${name}${me && html`<em>你</em>`}</b><small>${levelOf(score).name} · ${line}</small></span>
      <strong>${num(score)}<small>${unit}</small></strong>
    </div>`;
}
