import { dayLabel } from '../../core/base/time';
import { html, type Markup } from '../../core/markup/html';
import { type IconName, icon } from '../../core/markup/icons';
import { num } from '../numbers';
import { topRow } from '../top-row';
import { boardMode, boardModeLabel } from './board';
import { rulesOf } from './earn-rules';
import { type LedgerRow, ledgerGroups } from './ledger';
import { dailyState, levelOf } from './levels';
import type { SeasonBoard } from './record';
import { fmtSeasonStart, seasonLabel } from './season-name';

const FULL_TODAY = '今日已达上限，明天再来';

/** The member's own points, their level and their day. */
export function heroHTML(board: SeasonBoard): Markup {
  const level = levelOf(board.myScore);
  const { today, cap, atCap, near } = dailyState(board.todayGain, board.dailyCap);
  const hint = near ? '今日澄音接近上限，明天还有新的机会' : '今日获取仍在进行中';
  return html`
    <section class="sv-hero">
      <small class="sv-hero-eye">YOUR SONAVEL</small>
      <div class="sv-hero-score"><b>${num(board.myScore)}</b>澄音值</div>
      <span class="sv-badge">${level.name}</span>
      <span class="sv-level"><i style="width: ${level.progress}%"></i></span>
      <div class="sv-hero-line">
        <span>再积 <b>${num(level.remain)}</b> 到「${level.nextName}」</span>
        <span>${boardMode() === 'remote' ? '全服数据实时同步' : '本机预览数据'}</span>
      </div>
      ${seasonLine(board)}
      <div class="sv-board-daily ${atCap ? 'at-cap' : near && 'near'}">
        <span>今日已获得<span class="sv-daily-pill hero">今日 ${num(today)} / ${num(cap)}</span></span>
        <small>${atCap ? FULL_TODAY : hint}</small>
      </div>
    </section>`;
}

function seasonLine({ season }: SeasonBoard): Markup | null {
  if (!season) return null;
  const start = fmtSeasonStart(season.startAt);
  return html`
    <div class="sv-hero-line">
      <b>${seasonLabel(season.name) || 'SONAVEL'}</b>${start && html`<span>本期从 ${start} 开始</span>`}
    </div>`;
}

/** What stands below the hero on every pane with the board: the best, the rules and the account's points. */
export function boardSections(board: SeasonBoard): Markup {
  return html`
    ${section(`${boardModeLabel()}澄音榜`, '只展示前三名', topListHTML(board))}
    ${section('获取方式', '每一分的出处与每日上限', rulesHTML(board))}
    ${section('我的澄音流水', '来源 · 数量 · 时间', ledgerHTML(board))}`;
}

export function section(title: string, line: string, content: Markup): Markup {
  return html`
    <section class="sv-section">
      <div class="sv-sec-head">${title}<small>${line}</small></div>
      ${content}
    </section>`;
}

function topListHTML({ top }: SeasonBoard): Markup {
  if (!top.length)
    return html`<div class="sv-top-list"><p class="sv-empty">还没有人留下澄音</p></div>`;
  const rows = top.slice(0, 3).map((entry, i) => {
    const line = entry.posts > 0 ? `${num(entry.posts)} 篇帖子` : '持续创作中';
    return topRow(entry, i, line, '澄音');
  });
  return html`<div class="sv-top-list">${rows}</div>`;
}

function rulesHTML(board: SeasonBoard): Markup {
  const { atCap } = dailyState(board.todayGain, board.dailyCap);
  const rules = rulesOf(board).map(
    ({ title, desc, daily }) => html`
      <div class="sv-rule">
        <b>${title}</b><p>${desc}</p>
        <small>${daily ? `每日最多 ${num(daily)}` : '长期累计'}</small>
        ${atCap && html`<span class="sv-rule-cap">${FULL_TODAY}</span>`}
      </div>`,
  );
  return html`<div class="sv-rules">${rules}</div>`;
}

function ledgerHTML(board: SeasonBoard): Markup {
  const groups = ledgerGroups(board).map(
    ({ label, rows }) => html`
      <div class="sv-ledger-group"><b>${label}</b>${rows.map((row) => ledgerRow(row, label))}</div>`,
  );
  const nothing = html`<p class="sv-empty">还没有澄音记录，听歌、发帖或签到后，会在这里显示每一分的出处</p>`;
  return html`<div class="sv-ledger">${groups.length ? groups : nothing}</div>`;
}

const DRAWINGS = new Map<string, IconName>([
  ['listen', 'music'],
  ['post', 'edit'],
  ['comment', 'comment'],
  ['like', 'heart'],
  ['checkin', 'check'],
  ['invite', 'gift'],
]);

function ledgerRow({ kind, label, text, gain, ts }: LedgerRow, group: string): Markup {
  return html`
    <div class="sv-ledger-row">
      ${icon(DRAWINGS.get(kind) ?? 'star')}
      <span><b>${label}</b><time>${ts ? dayLabel(ts) : '本季累计'}</time><small>${text || group}</small></span>
      <strong>+${num(gain)}</strong>
    </div>`;
}
