import './card.css';
import { G } from '../core/base/app';
import { closest } from '../core/markup/dom';
import { html, list, type Markup } from '../core/markup/html';
import { type IconName, icon } from '../core/markup/icons';
import { voteClosed } from '../core/rules/deadlines';
import { toast } from '../shell/frame/toast';

/** What the season's room draws into the card. */
export interface CardFigures {
  mine: Markup;
  best: Markup;
}

const LINE = html`<i class="skel"></i>`;
const COMING: CardFigures = { mine: LINE, best: html`${[LINE, LINE, LINE]}` };

/**
 * The season on the community page. It stands from the first moment on and keeps its height, so that no
 * post moves under the eyes of whoever reads it when the figures come.
 */
export function cardHTML(figures?: CardFigures): Markup {
  return html`<section class="sv-quick" id="svHome" data-list="svHome">${cardRows(figures)}</section>`;
}

export function cardRows({ mine, best }: CardFigures = COMING): Markup {
  const rows = [
    html`<div class="sv-mine">${mine}</div>`,
    html`<div class="sv-acts">${ways()}</div>`,
    html`<div class="sv-quick-top" id="svTopMini">${best}</div>`,
  ];
  return list(
    'svHome',
    rows,
    (_, i) => String(i),
    (row) => row,
  );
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
      html`<button type="button" class="sv-qact ${className}" data-sv="${name}">${icon(drawing)}${title}<small>${name === 'travel' && voteClosed() ? '投票已截止' : line}</small></button>`,
  )}`;
}

/** Opens one of `WAYS` by its name. */
export function openWay(way: string): void {
  if (way !== 'travel') {
    G.SV?.open?.(way);
    return;
  }
  try {
    G.Travel?.open?.();
  } catch {
    toast('活动打开失败，请稍后再试');
  }
}

export function cardTapped(event: Event): void {
  const way = closest(event.target, '#svHome [data-sv]');
  if (!way) return;
  event.preventDefault();
  openWay(way.dataset.sv ?? '');
}
