/*
 * Draws the ticket with the leading region, the sum of all votes and the state of the event. The
 * figures come from the helpers in `standings`, and the season's part is put into words by
 * `statusTile`.
 */
import { html, type Markup } from '../../../core/markup/html';
import { voteClosed } from '../../../core/rules/deadlines';
import { num } from '../../../season/numbers';
import type { Overview, Season } from '../records';
import { daysLeft, regionByCode, regionCity, topRegion, totalVotes } from '../standings';
import { block, seal } from './parts';

/** Where she goes at the moment: a ticket. */
export function journeyHTML(data: Overview): Markup {
  const leader = topRegion(data);
  // The leader may come from `top`, while this looks through `regions` alone. If it is not found
  // there, the seal shows the first character of the leader's name and the city is left out.
  const region = leader && regionByCode(data, leader.code);
  const city = regionCity(region);
  return block(
    'tv-journey',
    '芷歌的旅程',
    '实时排行概览',
    html`
      <div class="tv-ticket ${!leader && 'is-open'}">
        ${
          leader &&
          html`<div class="tv-tile tv-lead">
            ${seal(region?.short ?? leader.name.slice(0, 1))}
            <div><small>领跑省份</small><b>${leader.name}${city && ` · ${city}`}</b><em>${num(leader.votes)} 票</em></div>
          </div>`
        }
        <div class="tv-tile"><small>全服总票数</small><b>${num(totalVotes(data))}</b><em>所有地区合计</em></div>
        ${statusTile(data.season)}
      </div>`,
  );
}

function statusTile(season: Season): Markup {
  const days = daysLeft(season);
  // The order matters: a closed vote wins over whatever days the season has left. Null means that
  // no end is known, while 0 is a number and reads `剩 0 天`. Days are rounded up from `endAt`, so
  // 36 hours show as 2.
  const [words, line] = voteClosed()
    ? ['已截止', '投票 12/5 12:00 结束']
    : days === null
      ? ['进行中', '赛季持续开放']
      : [`剩 ${days} 天`, '以服务端时间为准'];
  return html`<div class="tv-tile"><small>活动状态</small><b>${words}</b><em>${line}</em></div>`;
}
