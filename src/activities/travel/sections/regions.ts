/*
 * Draws the search field and the cards of the regions, where votes are given. `shownRegions` picks
 * the cards from the overview by what `state` says of the search and of showing all. Each card has
 * its votes, its rank, some cities and two vote buttons, which give way to a note once voting has
 * closed.
 */
import { attr, html, join, list, type Markup } from '../../../core/markup/html';
import { voteClosed } from '../../../core/rules/deadlines';
import { num } from '../../../season/numbers';
import { use } from '../controls';
import type { City, Overview, Region } from '../records';
import { regionMaxVotes, shownRegions } from '../standings';
import { state } from '../state';
import { bar, seal } from './parts';

export function regionsHTML(data: Overview): Markup {
  return html`
    <section class="tv-block tv-regions">
      <div class="tv-find">
        <input class="input" id="tvSearch" type="search" enterkeyhint="search" autocomplete="off" placeholder="搜索省份名 / 简称" aria-label="搜索省份名 / 简称">
        ${
          state.regionAll
            ? html`<button type="button" class="btn"${use('data-tv-region-back')}>返回热门</button>`
            : html`<button type="button" class="btn"${use('data-tv-region-all')}>查看全部省份</button>`
        }
      </div>
      <div class="tv-region-list" data-list="tv-regions">${regionCards(data)}</div>
    </section>`;
}

/** The cards alone: while somebody types, only they are written. */
export function regionCards(data: Overview): Markup {
  // `state` is passed whole, but just `regionAll` and `search` are read from it.
  const regions = shownRegions(data, state);
  // Measured over the cards shown, so a search changes the scale: a region with 20 votes fills
  // half its bar beside one with 40, and the whole bar when it stands alone.
  const most = regionMaxVotes(regions);
  // The place of the cards holds nothing but items of the list, so an empty one has an item of its own.
  return list(
    'tv-regions',
    regions.length ? regions : [null],
    (region) => region?.code ?? 'none',
    (region) => (region ? regionCard(region, most) : NOT_FOUND),
  );
}

/**
 * Drawn for the null item, when a search matches nothing or the overview has no region to show.
 */
const NOT_FOUND = html`<p class="tv-none"><b>没有匹配的省份</b>换个关键词，或返回热门省份看看</p>`;

function regionCard(region: Region, most: number): Markup {
  // A rank of 0 means the region is not on the board yet, and the card says so in place of a
  // number.
  const { code, name, short, rank, votes, cities } = region;
  return html`
    <article class="tv-region ${state.myCode !== '' && code === state.myCode && 'mine'}">
      <div class="tv-region-top">
        ${seal(short)}
        <span><b>${name}</b><small>${rank > 0 ? `第 ${num(rank)} 名` : '暂未上榜'}</small></span>
        <em>${num(votes)}<small>票</small></em>
      </div>
      ${bar(votes, most)}
      ${cities.length > 0 && citiesHTML(cities)}
      <div class="tv-region-acts">${
        voteClosed()
          ? html`<span class="tv-ended">已结榜 · 仅可查看</span>`
          : [voteButton(code, 1, '投一票'), voteButton(code, 5, '投五票')]
      }</div>
    </article>`;
}

/**
 * How many cities a card names before it merely counts the rest.
 */
const NAMED_CITIES = 3;

function citiesHTML(cities: readonly City[]): Markup {
  // Keeps the order in which the cities come; a hot one is set in bold but not moved forward.
  const named = cities
    .slice(0, NAMED_CITIES)
    .map(({ name, hot }) => (hot ? html`<b>${name}</b>` : name));
  // Five cities give three names and `等 2 城`. With three or fewer this is 0 and the ending is left
  // out.
  const others = cities.length - named.length;
  return html`<p class="tv-cities">${join(named, ' · ')}${others > 0 && ` 等 ${others} 城`}</p>`;
}

function voteButton(code: string, count: number, label: string): Markup {
  // The count is part of the mark, so `2:1` and `2:5` are two different votes: one under way
  // disables its own button and not the other. The same count goes into `data-count` for whoever
  // handles the press.
  const isBusy = state.acting.has(`${code}:${count}`);
  return html`<button type="button" class="btn"${use('data-tv-vote', code)} data-count="${count}" ${attr('disabled', isBusy)}>${isBusy ? '投票中…' : label}</button>`;
}
