import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { goRow } from '../shared/parts';
import { mark, use } from './controls';
import { type Game, games } from './games';
import { countRecords } from './history';

/** Each game keeps so many records; the entry speaks of no more than one of them holds. */
const MOST = 12;

export function hubBody(): Markup {
  const records = Math.min(MOST, countRecords());
  return html`
    <div class="bd-games">${games.map(gameCard)}</div>
    <div class="list inset">${goRow(
      use('list'),
      '对局记录',
      records ? `最近 ${records} 局 · 点开可回看棋谱` : '还没有对局，下完一局会保存在这里',
    )}</div>
    <p class="bd-note">${noteText()}</p>`;
}

function gameCard({ control, drawing, cover, title, text, tag, coins }: Game): Markup {
  return html`
    <button type="button" class="bd-game" ${attr(mark, control)}${attr('style', `--cover: url("${cover}")`)}>
      <span class="bd-game-top">${icon(drawing)}${coins ? rewardTag(coins()) : html`<span class="tag">${tag}</span>`}</span>
      <b>${title}</b><small>${phrases(text)}</small>
    </button>`;
}

/** Where the line breaks, the dot between two phrases stays with the first. */
function phrases(text: string): Markup {
  const all = text.split(' · ');
  const last = all.pop();
  return html`${all.map((phrase) => html`<span class="bd-phrase">${phrase} ·</span> `)}${last}`;
}

/** What the day's games still have to give. */
function rewardTag({ pending, gamesToday }: ReturnType<NonNullable<Game['coins']>>): Markup {
  if (pending) return html`<span class="tag due">待领 ${pending}</span>`;
  return html`<span class="tag">${gamesToday >= 3 ? '今日奖励局数已满' : '胜 +10 / 负 +5'}</span>`;
}

/** 五子棋、扫雷与斗兽棋都可以和芷歌对局 */
function noteText(): string {
  const labels = games.flatMap(({ label }) => label ?? []);
  const last = labels.pop();
  const notes = games.flatMap(({ note }) => note ?? []);
  return `${[`${labels.join('、')}与${last}都可以和芷歌对局`, ...notes].join('；')}。`;
}
