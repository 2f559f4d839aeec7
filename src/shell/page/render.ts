import { G } from '../../core/base/app';
import { attempt } from '../../core/base/attempt';
import { byId } from '../../core/markup/dom';
import type { Markup } from '../../core/markup/html';
import {
  type Painted,
  paint,
  paintAnew,
  paintedOn,
  paintItems,
  paintList,
  putBack,
} from '../../core/markup/paint';
import { showKeptPictures } from '../../core/markup/picture-hooks';
import { cardsWithin } from '../frame/focus-layer';
import { closeLost, leavePage } from '../frame/layers';
import { syncStatusBar, updateChrome } from '../frame/system-bars';
import { renderTabbar } from '../frame/tabbar';
import { pageKey } from '../state/page-key';
import { type Page, pageOf, pages } from '../state/pages';
import { type Ui, ui } from '../state/ui';
import { followMarkup, rememberTyped, restoreTyped } from '../words/typed-text';
import { bindReach, forgetBefore, holdsStill, letGo, noteNews } from './reach';
import {
  captureScrollAnchor,
  type ListPosition,
  listPosition,
  restoreStageScroll,
  type ScrollAnchor,
  scrollArea,
  settleList,
} from './scroll';

/** The page on the stage, with its tab, and what ends when it is left. */
interface Standing {
  key: string;
  view: Ui['view'];
  tab: Ui['tab'];
  depth: number;
  life: AbortController;
}

let last: Standing | null = null;

/** Whether a frame has shown it. Before, nobody can have scrolled it, and measuring would cost a layout. */
let isSeen = false;

/** By page, the post in which the reader left it: heights may differ when they return. */
const leftIn = new Map<string, ScrollAnchor | null>();

/** Whether the stage shows the page that `ui` names. */
export function isPainted(): boolean {
  return last?.key === pageKey();
}

let painting = false;

/** While a rewrite takes the focused field away, its "focus out" is not the member's doing. */
export function isPainting(): boolean {
  return painting;
}

/** Called when the page has been written, and while one that is being left (by its key) still stands. */
export const painted: (() => void)[] = [];
export const leaving: ((page: string) => void)[] = [];

const ENTRANCE = 260;

/**
 * Brings the screen in line with `ui` and the stored document. Anyone may call it at any time: typed
 * text, caret, keyboard, scroll position and whatever plays stay as they are, and a page that has not
 * changed is not written at all.
 */
export function render(): void {
  letGo();
  paintPage();
}

function paintPage(): void {
  clearTimeout(soon);
  soon = 0;
  const stage = byId('stage');
  if (!stage) return;
  dropStaleLock();
  attempt(() => G.Minor?.apply?.());

  const key = pageKey();
  const isNew = last?.key !== key;
  const changed = isNew || last?.tab !== ui.tab;
  const page = pageOf(ui.view);
  if (changed) {
    G.pauseAllVideos?.();
    leavePage();
  }
  keepFields();
  rememberPlace(changed);
  if (last && last.view !== ui.view && page.opensAtTop === 'always') forgetPlace(key);
  if (isNew) last?.life.abort();

  page.seen?.();
  const markup = page.draw();
  const end = (changed ? null : endOf(page)) ?? null;
  if (changed) paintNewPage(stage, markup, key);
  else repaintSamePage(stage, () => paint(stage, markup));

  const life = isNew || !last ? new AbortController() : last.life;
  last = { key, view: ui.view, tab: ui.tab, depth: ui.stack.length, life };
  page.painted?.(changed);
  renderTabbar();
  updateChrome();
  syncStatusBar();
  if (page.follows) settleList(stage.querySelector<HTMLElement>(page.follows.list), end);
  settleFreshPosts();
  for (const attend of painted) attend();
  closeLost();
  attendCards ??= cardsWithin(stage);
  attendCards();
  if (isNew) page.enter?.(life.signal);
}

/** For whoever has the screen read out. */
let attendCards: (() => void) | null = null;

/**
 * The same for what comes by itself, such as the news of a poll: it never disturbs what the member is
 * watching. Whatever they have asked for themselves takes `render`.
 */
export function renderQuietly(): void {
  // What comes first is for the start to say.
  if (!last) return;
  const stands = last.key === pageKey() && last.tab === ui.tab;
  if (!stands) {
    render();
  } else if (holdsStill() || G.anyVideoPlaying?.() || pageOf(ui.view).isWatched?.()) {
    renderTabbar();
  } else {
    const before = paintedStage();
    const begun = performance.now();
    paintPage();
    const after = paintedStage();
    if (before && after) noteNews(before, after, performance.now() - begun);
  }
}

function paintedStage(): Painted | undefined {
  const stage = byId('stage');
  return stage ? paintedOn(stage) : undefined;
}

export function bindNewsToFinger(): void {
  bindReach((page) => {
    const stage = byId('stage');
    if (stage && isPainted()) repaintSamePage(stage, () => putBack(stage, page));
  }, renderQuietly);
}

let soon = 0;

/** What stands in the fields of the shown page, for the moment at which the app may end. */
export function keepFields(): void {
  if (last) pageOf(last.view).keep?.(last.key);
}

/** The view has got another page, such as one whose room has just been fetched: it comes up anew. */
export function enterAnew(): void {
  last?.life.abort();
  last = null;
}

/** For a change that others are likely to follow with a repaint of their own: one serves all. */
export function renderSoon(): void {
  soon ||= window.setTimeout(renderQuietly);
}

/** Brings one list of the shown page up to date, for a change that touches nothing else. */
export function repaintRows(rows: Markup): boolean {
  forgetBefore();
  return onStage((stage) => {
    const wrote = paintList(stage, rows);
    if (wrote) bindMedia(stage);
    return wrote;
  });
}

/** The same for single rows; the others stay as they are. False when the page shows none of them. */
export function repaintItems(rows: Markup): boolean {
  return onStage((stage) => {
    const held = paintItems(stage, rows);
    if (held) bindMedia(stage);
    return held;
  });
}

/** Only while the stage shows what `ui` says. */
function onStage(paintOn: (stage: HTMLElement) => boolean): boolean {
  const stage = byId('stage');
  return stage !== null && isPainted() && paintOn(stage);
}

/** For a change that gives the shown page another name: a new chat has got its id from the server. */
export function keepPage(rename: () => void): void {
  const shown = last?.key === pageKey() ? last : null;
  rename();
  if (shown) shown.key = pageKey();
}

/** For callers that must not see a page's failure. */
function refreshView(): void {
  attempt(render);
}

function rememberPlace(changed: boolean): void {
  ui.scrollMemo ??= {};
  if (!last || pageOf(last.view).follows || !isSeen) return;
  ui.scrollMemo[last.key] = scrollArea()?.scrollTop ?? 0;
  if (!changed) return;
  leftIn.set(last.key, captureScrollAnchor());
  for (const note of leaving) note(last.key);
}

/** The page begins at its top when it comes up next. */
export function forgetPlace(key = pageKey()): void {
  ui.scrollMemo = { ...ui.scrollMemo, [key]: 0 };
}

/** How far down a page stands, or was left. */
export function placeIn(key: string): number {
  return (pageKey() === key ? scrollArea()?.scrollTop : ui.scrollMemo?.[key]) ?? 0;
}

function endOf({ follows }: Page): ListPosition | null | undefined {
  return follows && listPosition(document.querySelector<HTMLElement>(follows.list), follows.within);
}

function paintNewPage(stage: HTMLElement, page: Markup, key: string): void {
  isSeen = false;
  requestAnimationFrame(() => {
    isSeen = true;
  });
  paintAnew(stage, page);
  bindMedia(stage);
  moveIn(stage.firstElementChild);
  const top = ui.scrollMemo?.[key] ?? 0;
  if (top > 0) {
    layOutWhole(stage);
    restoreStageScroll(top, leftIn.get(key));
  }
}

/** A page comes from the side that the way leads to. The tabs lie beside one another. */
function moveIn(page: Element | null): void {
  const deeper = ui.stack.length - (last?.depth ?? ui.stack.length);
  if (!page || !deeper) return;
  const movement = deeper > 0 ? 'enter' : 'return';
  page.classList.add(movement);
  setTimeout(() => page.classList.remove(movement), ENTRANCE);
}

/** Items off the screen have guessed heights until they were laid out once; an old place needs true ones. */
export function layOutWhole(stage: HTMLElement): void {
  stage.classList.add('laid-out');
  requestAnimationFrame(() => requestAnimationFrame(() => stage.classList.remove('laid-out')));
}

function repaintSamePage(stage: HTMLElement, write: () => boolean): void {
  const area = scrollArea();
  const top = isSeen || ui.scrollMemo?.[pageKey()] ? (area?.scrollTop ?? 0) : 0;
  const anchor = top > 0 ? captureScrollAnchor() : null;
  const typed = rememberTyped(stage);

  painting = true;
  try {
    if (write()) {
      bindMedia(stage);
      restoreTyped(typed);
      // Outside of posts the browser itself keeps what is read in its place, unless it was rebuilt.
      if (top > 0 && (anchor || scrollArea() !== area)) restoreStageScroll(top, anchor);
    }
    followMarkup(stage);
  } finally {
    painting = false;
  }
}

function bindMedia(stage: HTMLElement): void {
  showKeptPictures(stage);
  G.bindMsgImages?.(stage);
  G.bindVideoPlayers?.(stage);
  G.bindAudioPlayers?.(stage);
}

/** An overlay that ended without cleaning up would keep every page from scrolling. */
function dropStaleLock(): void {
  if (!document.querySelector('.mask')) document.body.classList.remove('overlay-open');
}

const ARRIVAL = 520;

function settleFreshPosts(): void {
  setTimeout(() => {
    for (const card of document.querySelectorAll('.post.fresh')) card.classList.remove('fresh');
  }, ARRIVAL);
}

declare module '../../core/base/app' {
  interface App {
    refreshView?(): void;
  }
}
G.refreshView = refreshView;

declare module '../state/pages' {
  interface PageTools {
    /** Shows the frame and title that the member has just put on, wherever their face or name stands. */
    refreshVisibleDecor(): void;
  }
}
pages.refreshVisibleDecor = render;
