import { html, type Markup } from '../../core/html';
import { type IconName, icon } from '../../core/icons';
import { coinPending } from '../gomoku/reward';
import { goRow } from '../shared/parts';
import { use } from './controls';
import { countRecords } from './history';

/** A card's control is also its class, which brings its picture. */
type Game = readonly [control: string, drawing: IconName, title: string, text: string, tag: string];

const GAMES: readonly Game[] = [
  ['mbti', 'spark', 'MBTI 人格测试', '放在芷日计划里 · 结果可展示在主页', '已开放'],
  ['gomoku', 'grid', '和芷歌下五子棋', '15×15 棋盘 · 前 3 局胜 +10、负 +5，之后可继续对局', ''],
  [
    'chess',
    'chess',
    '和芷歌下中国象棋',
    '完整走子与将军规则 · 四档难度 · 悔棋需对方同意',
    '新开放',
  ],
  ['mine', 'mine', '和芷歌扫雷', '各自独立雷图 · 可看她的进度 · 先完成者胜', '新开放'],
  ['jungle', 'paw', '和芷歌下斗兽棋', '七路九行 · 四档难度 · 每局 3 次悔棋', '正式版'],
];
/** Both lists keep so many; the entry speaks of no more than one of them holds. */
const MOST = 12;

export function hubBody(): Markup {
  const records = Math.min(MOST, countRecords());
  return html`
    <div class="bd-games">${GAMES.map(gameCard)}</div>
    <div class="list inset">${goRow(
      use('list'),
      '对局记录',
      records ? `最近 ${records} 局 · 点开可回看棋谱` : '还没有对局，下完一局会保存在这里',
    )}</div>
    <p class="bd-note">五子棋、中国象棋、扫雷与斗兽棋都可以和芷歌对局；斗兽棋支持四档难度和每局 3 次悔棋。</p>`;
}

function gameCard([control, drawing, title, text, tag]: Game): Markup {
  return html`
    <button type="button" class="bd-game ${control}" ${use(control)}>
      <span class="bd-game-top">${icon(drawing)}${tag ? html`<span class="tag">${tag}</span>` : rewardTag()}</span>
      <b>${title}</b><small>${phrases(text)}</small>
    </button>`;
}

/** Where the line breaks, the dot between two phrases stays with the first. */
function phrases(text: string): Markup {
  const all = text.split(' · ');
  const last = all.pop();
  return html`${all.map((phrase) => html`<span class="bd-phrase">${phrase} ·</span> `)}${last}`;
}

/** What the day's games of gomoku still have to give. */
function rewardTag(): Markup {
  const { pending, gamesToday } = coinPending();
  if (pending) return html`<span class="tag due">待领 ${pending}</span>`;
  return html`<span class="tag">${gamesToday >= 3 ? '今日奖励局数已满' : '胜 +10 / 负 +5'}</span>`;
}
