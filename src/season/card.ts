import { G } from '../core/app';
import { byId, closest } from '../core/dom';
import { html, type Markup } from '../core/html';
import { type IconName, icon } from '../core/icons';
import { belongings } from '../shell/leave-account';
import { renderQuietly } from '../shell/render';
import { toast } from '../shell/toast';
import { getBoard, scoreOf } from './board/board';
import { dailyState, levelOf } from './board/levels';
import type { SeasonBoard } from './board/record';
import { fmtSeasonStart, seasonLabel } from './board/season-name';
import { num } from './numbers';
import { open } from './overlay';
import { topRow } from './top-row';

/** What the card shows until the next answer. */
let shown: SeasonBoard | null = null;
belongings.push(() => {
  shown = null;
});

const LOOK_EVERY = 3200;

/** Keeps the card current while its page is on the stage, and answers its buttons. */
export function attendCard(left: AbortSignal): void {
  const timer = setInterval(() => {
    if (!document.hidden) void refreshHome();
  }, LOOK_EVERY);
  left.addEventListener('abort', () => clearInterval(timer));
  byId('stage')?.addEventListener('click', tapped, { signal: left });
  void refreshHome();
}

export async function refreshHome(): Promise<void> {
  const before = card()?.text;
  shown = await getBoard();
  if (card()?.text !== before) renderQuietly();
}

/** The season on the community page. */
export function card(): Markup | null {
  if (!shown) return null;
  const score = scoreOf(shown);
  const level = levelOf(score);
  const daily = dailyState(shown.todayGain, shown.dailyCap);
  const start = fmtSeasonStart(shown.season?.startAt);
  return html`
    <section class="sv-quick" id="svHome">
      <span class="sv-season-pill" id="svSeasonPill">${seasonLabel(shown.season?.name) || 'SONAVEL'}${start && html`<small> · ${start}</small>`}</span>
      <div class="sv-score">
        <b id="svHomeScore">${num(score)}</b><small>澄音值 · ${level.name}</small>
        <span class="sv-daily-pill ${daily.atCap ? 'at-cap' : daily.near && 'near'}" id="svDailyPill">今日 <span id="svDailyNow">${num(daily.today)}</span> <span id="svDailyCap">/ ${num(daily.cap)}</span></span>
      </div>
      <span class="sv-level"><i id="svHomeBar" style="width: ${level.progress}%"></i></span>
      <div class="sv-acts">${ways()}</div>
      <div class="sv-quick-top" id="svTopMini">${shown.top.slice(0, 3).map((entry, i) => topRow(entry, i, `${num(entry.score)} 澄音`, '分'))}</div>
    </section>`;
}

const WAYS: readonly (readonly [name: string, drawing: IconName, title: string, line: string])[] = [
  ['board', 'star', '澄音榜', '查看榜单'],
  ['listen', 'music', '一起听', '同频播放'],
  ['mbti', 'spark', 'MBTI', '芷日计划内'],
  ['travel', 'compass', '去旅行', '投票助力家乡'],
];

/** The four ways on, also for the season's home. */
export function ways(className = ''): Markup {
  return html`${WAYS.map(
    ([name, drawing, title, line]) =>
      html`<button type="button" class="sv-qact ${className}" data-sv="${name}">${icon(drawing)}${title}<small>${line}</small></button>`,
  )}`;
}

export function take(way: string): void {
  if (way !== 'travel') {
    open(way);
    return;
  }
  try {
    G.Travel?.open?.();
  } catch {
    toast('活动打开失败，请稍后再试');
  }
}

function tapped(event: Event): void {
  const way = closest(event.target, '#svHome [data-sv]');
  if (!way) return;
  event.preventDefault();
  take(way.dataset.sv ?? '');
}
