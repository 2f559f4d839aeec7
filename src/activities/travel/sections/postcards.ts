/*
 * Draws the message board: a form for writing a postcard and the list of those in
 * `state.messages`. The word count and the list are functions of their own, so each can be painted
 * without the form around it. What is under way is read from `state.acting`, and what was reported
 * from `alreadyReported`.
 */
import { ago } from '../../../core/base/time';
import { attr, html, list, type Markup } from '../../../core/markup/html';
import { num } from '../../../season/numbers';
import { wordsIn } from '../../../shell/words/words';
import { use } from '../controls';
import type { Overview, Postcard } from '../records';
import { alreadyReported } from '../reported';
import { state } from '../state';
import { block } from './parts';

export const MAX_WORDS = 120;
/** Where the words of a postcard wait until it has been sent. */
export const POSTCARD = 'postcard';

export function messagesHTML(data: Overview): Markup {
  // The places marked `data-list` bear the same names as the lists made below, `tv-messages` here
  // and `tv-count` in the form. A name must be changed on both sides.
  return block(
    'tv-mail',
    '旅行留言板',
    '明信片 · 写下你想去的地方',
    html`
      ${composer(data)}
      <div class="tv-msg-list" data-list="tv-messages">${postcardItems(data)}</div>`,
  );
}

function composer({ regions }: Overview): Markup {
  // One mark for the whole form, as one postcard is sent at a time; it disables the button and
  // changes its label.
  const isBusy = state.acting.has('post');
  return html`
    <div class="tv-sheet">
      <textarea class="tv-input" id="tvMsgInput" rows="3" maxlength="${MAX_WORDS}" placeholder="说一句你想去的地方或想见到的场景" aria-label="明信片"></textarea>
      <div class="tv-compose">
        <select id="tvMsgRegion" aria-label="地区">
          <option value="">不绑定地区</option>
          ${regions.map(({ code, name }) => html`<option value="${code}">${name}</option>`)}
        </select>
        <small id="tvMsgCount" data-list="tv-count">${wordCount()}</small>
        <button type="button" class="btn btn-primary" id="tvMsgPost"${use('data-tv-post')} ${attr('disabled', isBusy)}>${isBusy ? '发布中…' : '发布'}</button>
      </div>
    </div>`;
}

/** How much has been written. While somebody writes, only this is painted. */
export function wordCount(): Markup {
  // Nothing written yet counts as 0, which gives `0 / 120`.
  const words = `${wordsIn(POSTCARD)?.length ?? 0} / ${MAX_WORDS}`;
  // A list of one item with a fixed key: the item stays the same one while its words change.
  return list(
    'tv-count',
    [words],
    () => 'count',
    () => html`<span>${words}</span>`,
  );
}

/** The postcards alone, for news of them. */
export function postcardItems(data: Overview): Markup {
  const { messages } = state;
  // Null stands in for an empty list and is drawn as `NO_POSTCARDS` under the key `none`.
  return list(
    'tv-messages',
    messages.length ? messages : [null],
    (card) => card?.id ?? 'none',
    (card) => (card ? messageItem(card, data) : NO_POSTCARDS),
  );
}

/**
 * Set when the module loads, after the function that uses it is declared. This works because
 * nothing here calls `postcardItems` during loading.
 */
const NO_POSTCARDS = html`<p class="tv-none"><b>还没有人留言</b>写下你想让芷歌去的地方</p>`;

function messageItem(card: Postcard, data: Overview): Markup {
  // An empty name is shown as `同好`. A like under way adds the class `is-asked` but leaves its
  // button enabled, and a reported card has a dead button in place of the one that opens the
  // sheet.
  const { id, name, text, ts, regionName, likes, liked } = card;
  return html`
    <article class="tv-postcard">
      <span class="tv-who">${name || '同好'}<small>${ago(ts)}</small></span>
      <p>${text}</p>
      ${stamp(card, data)}
      <div class="tv-card-foot">
        <button type="button" class="${liked && 'on'} ${state.acting.has(`like:${id}`) && 'is-asked'}" aria-pressed="${String(liked)}"${use('data-tv-like', id)}>赞 ${num(likes)}</button>
        ${
          alreadyReported(id)
            ? html`<button type="button" class="done" disabled>已举报</button>`
            : html`<button type="button"${use('data-tv-report', id)}>举报</button>`
        }
        <span class="tag ${!regionName && 'none'}">${regionName || '未绑定地区'}</span>
      </div>
    </article>`;
}

/** The region's sign with its name below; a card without a region carries the journey's own. */
function stamp({ regionName, short }: Postcard, { regions }: Overview): Markup {
  // The card's own sign goes first, then that of the region with the same name. A card for `云南`
  // without a sign gets `滇` above `云南` if the overview has that region. With no sign to be found
  // the name itself fills the stamp, and with neither name nor sign it is `旅` without a postmark.
  const sign = short || regions.find(({ name }) => name === regionName)?.short;
  return html`
    <span class="tv-stamp" aria-hidden="true">${
      regionName && sign
        ? html`<b>${sign}</b><small>${regionName}</small>`
        : html`<b class="${(regionName || short).length > 1 && 'is-long'}">${regionName || short || '旅'}</b>`
    }</span>
    ${(regionName || short) && html`<i class="tv-postmark"></i>`}`;
}
