import { html, list, type Markup, NOTHING } from '../../../core/markup/html';
import { avatarHTML } from '../../../shell/members/avatar';
import { use } from '../controls';
import type { BoardRow, BoardTab } from '../records';
import { state } from '../state';
import { fmtMs } from '../words';

const TABS: readonly (readonly [tab: BoardTab, name: string, empty: string])[] = [
  ['daily', '今日日榜', '今天还没有人完成答题，你可以来占第一个位置。'],
  ['all', '活动总榜', '总榜还没有记录，完成今天的答题就会上榜。'],
];

/** The server sends so many; who comes after them sees the own place below. */
const SHOWN = 5;

export function boardHTML(): Markup {
  const { boardTab, data, result, view } = state;
  const ranks = (view === 'result' && result?.ranks) || data?.ranks;
  const { top, mine } = ranks?.[boardTab] ?? { top: [], mine: null };
  const isBelow = mine && (!top.length || mine.rank > SHOWN);
  const isClosed = data?.open === false;
  const empty = isClosed
    ? '活动进行时，这里会有名次。'
    : TABS.find(([tab]) => tab === boardTab)?.[2];
  return html`
    <section class="qz-paper" id="qzBoardWrap">
      <div class="qz-board-head">
        <h2>排行榜</h2>
        ${TABS.map(([tab, name]) => html`<button type="button" class="qz-tab ${tab === boardTab && 'on'}"${use('data-qz-board', tab)}>${name}</button>`)}
      </div>
      <div class="qz-rows" data-list="qzRows" data-key="${boardTab}">${list('qzRows', top, ({ name, photo }) => name + photo, rowHTML)}</div>
      ${!top.length && html`<p class="qz-none">${empty}</p>`}
      ${isBelow && html`<p class="qz-mine">你的名次：第 ${mine.rank || '—'} 名 · 答对 ${mine.score} 题 · ${besides(mine)}</p>`}
      <p class="qz-note">${!isClosed && '榜单每 5 秒自动刷新 · '}只展示前 5 名；没进前 5 时，会在这里单独显示你的名次。</p>
    </section>`;
}

function rowHTML(row: BoardRow): Markup {
  const { rank, name, photo, score, me } = row;
  return html`
    <div class="qz-row ${me && 'me'}">
      <i>${rank || NOTHING}</i>${avatarHTML({ name, photo }, 'sm')}<b>${name}${me && ' · 我'}</b>
      <span>答对 ${score} 题<small>${besides(row)}</small></span>
    </div>`;
}

/** A day is won by time, the activity by coming back. */
function besides({ ms, days }: BoardRow): string {
  return state.boardTab === 'daily' ? fmtMs(ms) : `参加 ${days} 天`;
}
