/*
 * Draws the ranking: a podium for the first three places and rows for the rest. `boardHTML` sorts
 * the places once, and `standings` cuts both parts from that order. `state` decides how many rows
 * are open and which place is marked as the member's own.
 */
import { html, type Markup } from '../../../core/markup/html';
import { voteClosed } from '../../../core/rules/deadlines';
import { num } from '../../../season/numbers';
import { use } from '../controls';
import type { Overview, Place } from '../records';
import { regionByCode, regionMaxVotes, sortedByVotes } from '../standings';
import { state } from '../state';
import { bar, block, seal } from './parts';

/** Rows under the podium before the whole board is asked for. */
const SHORT_BOARD = 7;

export function boardHTML(data: Overview): Markup {
  // The full regions come first; `top` serves when the overview has no regions.
  const places = sortedByVotes<Place>(data.regions.length ? data.regions : data.top);
  return block(
    'tv-board',
    '实时排行榜',
    '前三名领奖台 · 前 10 名',
    places.length
      ? standings(data, places)
      : html`<p class="tv-none">榜单还没有票数，快来投出第一票</p>`,
  );
}

function standings(data: Overview, places: readonly Place[]): Markup {
  const { boardExpanded, myCode, myVotes } = state;
  // Taken over all places, so bars on the podium and in the rows share one scale, and opening the
  // board changes no bar.
  const most = regionMaxVotes(places);
  // The podium has used places 0 to 2, which is why a row's number is its index plus 4.
  const rows = places.slice(3);
  const isMine = ({ code }: Place): boolean => myCode !== '' && code === myCode;
  // Needed for the hint to a member whose region is missing from the board: one vote more than the
  // last place. With 30 votes there and 12 of their own it asks for 30 - 12 + 1 = 19, and for at
  // least 1 in any case.
  const lowest = places.at(-1)?.votes ?? 0;
  return html`
    <div class="tv-podium">${places.slice(0, 3).map(
      (place, i) => html`
        <div class="tv-p tv-p${i + 1} p${i + 1} ${isMine(place) && 'mine'}">
          ${seal(regionByCode(data, place.code)?.short ?? place.name.slice(0, 1))}
          <i>${i + 1}</i><b>${place.name}</b><small>${num(place.votes)} 票</small>${bar(place.votes, most)}
        </div>`,
    )}</div>
    <div class="tv-rows">${rows.slice(0, boardExpanded ? rows.length : SHORT_BOARD).map(
      (place, i) => html`
        <div class="tv-row ${isMine(place) && 'mine'}"><i>${i + 4}</i><b>${place.name}</b><em>${num(place.votes)}</em>${bar(place.votes, most)}</div>`,
    )}</div>
    ${
      rows.length > SHORT_BOARD &&
      html`<button type="button" class="btn tv-more"${use('data-tv-board-toggle')}>${
        boardExpanded ? '收起榜单' : `查看完整榜单（共 ${places.length} 个地区）`
      }</button>`
    }
    ${
      myCode !== '' &&
      !voteClosed() &&
      !places.some(isMine) &&
      html`<p class="tv-none">再投 ${num(Math.max(1, lowest - myVotes + 1))} 票进前 100</p>`
    }`;
}
