import './card.css';
import { G } from '../core/base/app';
import { closest } from '../core/markup/dom';
import { html, list, type Markup } from '../core/markup/html';
import { type IconName, icon } from '../core/markup/icons';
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

const WAYS: readonly (readonly [name: string, drawing: IconName, title: string])[] = [
  ['board', 'star', '澄音榜'],
  ['listen', 'music', '一起听'],
  ['mbti', 'spark', 'MBTI'],
  ['travel', 'compass', '去旅行'],
];

/** The four ways on. The season's home has room for a line below each. */
export function ways(lines?: Readonly<Record<string, string>>): Markup {
  return html`${WAYS.map(
    ([name, drawing, title]) =>
      html`<button type="button" class="sv-qact ${lines && 'dark'}" data-sv="${name}">${icon(drawing)}${title}${lines && html`<small>${lines[name]}</small>`}</button>`,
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
