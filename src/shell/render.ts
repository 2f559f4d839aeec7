import { G } from '../core/app';
import { attempt } from '../core/attempt';
import { byId } from '../core/dom';
import type { Markup } from '../core/html';
import { paint, paintAnew, paintItems, paintList } from '../core/paint';
import { showKeptPictures } from '../core/picture-hooks';
import { afterRender } from './after-render';
import { notePaintedChat, restoreChatDraft, stashChatDraft } from './chat-draft';
import { bringCommentWords, keepCommentWords } from './comment-words';
import { markCommunitySeen } from './community-read';
import { closeSheet } from './overlay';
import { pageKey } from './page-key';
import { pages } from './pages';
import { initCommunityPromos } from './promos';
import {
  captureScrollAnchor,
  listPosition,
  restoreStageScroll,
  type ScrollAnchor,
  scrollArea,
  settleList,
} from './scroll';
import { syncStatusBar, updateChrome } from './system-bars';
import { renderTabbar } from './tabbar';
import { followMarkup, rememberTyped, restoreTyped } from './typed-text';
import { type Ui, ui } from './ui';

/** The page on the stage, with its tab. */
let last: { key: string; view: Ui['view']; tab: Ui['tab']; depth: number } | null = null;

/** Whether a frame has shown it. Before, nobody can have scrolled it, and measuring would cost a layout. */
let isSeen = false;

/** By page, the post in which the reader left it: heights may differ when they return. */
const leftIn = new Map<string, ScrollAnchor | null>();

let painting = false;
let isUrgent = false;

/** While a rewrite takes the focused field away, its "focus out" is not the member's doing. */
export function isPainting(): boolean {
  return painting;
}

/** These open at their top every time they are entered. */
const FROM_THE_TOP: ReadonlySet<Ui['view']> = new Set([
  'minor',
  'welfare',
  'activity',
  'mental',
  'travel',
  'notifications',
  'settings',
  'about',
]);

const ENTRANCE = 260;

/**
 * Brings the screen in line with `ui` and the stored document. Anyone may call it at any time: typed
 * text, caret, keyboard, scroll position and whatever plays stay as they are, and a page that has not
 * changed is not written at all.
 */
export function render(): void {
  clearTimeout(soon);
  soon = 0;
  const stage = byId('stage');
  if (!stage) return;
  dropStaleLock();
  if (ui.view !== 'clean') ui.cleanAnimated = false;
  attempt(() => G.Minor?.apply?.());
  if (ui.view === 'community' && !ui.guest) markCommunitySeen();

  const key = pageKey();
  const changed = last?.key !== key || last.tab !== ui.tab;
  if (!changed && mustNotTouch()) return;

  if (changed) {
    G.pauseAllVideos?.();
    G.closeViewer?.();
    closeSheet();
  }
  if (ui.view === 'compose') attempt(() => G.readCompose?.());
  ui.scrollMemo ??= {};
  if (last && last.view !== 'chat' && isSeen) {
    ui.scrollMemo[last.key] = scrollArea()?.scrollTop ?? 0;
    if (changed) {
      leftIn.set(last.key, captureScrollAnchor());
      keepCommentWords(last.key);
    }
  }
  if (last && last.view !== ui.view && FROM_THE_TOP.has(ui.view)) ui.scrollMemo[key] = 0;
  stashChatDraft();
  keepSignInDrafts();

  const page = pageOf(ui.view);
  const chatPosition = changed ? null : listPosition(byId('chatScroll'), 8);
  const thanksPosition = listPosition(stage.querySelector('.thanks-scroll'), 60);
  if (changed) paintNewPage(stage, page, key);
  else repaintSamePage(stage, page);

  last = { key, view: ui.view, tab: ui.tab, depth: ui.stack.length };
  notePaintedChat();
  initCommunityPromos(changed);
  renderTabbar();
  updateChrome();
  syncStatusBar();
  if (ui.view === 'chat') settleList(byId('chatScroll'), chatPosition);
  afterRender(thanksPosition);
}

let soon = 0;

/** For a change that others are likely to follow with a repaint of their own: one serves all. */
export function renderSoon(): void {
  soon ||= window.setTimeout(render);
}

/** For a change that must show at once, beside a playing video too. */
export function renderAtOnce(): void {
  showAtOnce(render);
}

/** The same for all repaints of a step: whatever a member has asked for. */
export function showAtOnce(step: () => void): void {
  const wasUrgent = isUrgent;
  isUrgent = true;
  try {
    step();
  } finally {
    isUrgent = wasUrgent;
  }
}

/** Brings one list of the shown page up to date, for a change that touches nothing else. */
export function repaintRows(rows: Markup): boolean {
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
  return stage !== null && last?.key === pageKey() && paintOn(stage);
}

/** For a change that gives the shown page another name: a new chat has got its id from the server. */
export function keepPage(rename: () => void): void {
  const shown = last?.key === pageKey() ? last : null;
  rename();
  if (shown) shown.key = pageKey();
}

/** For callers that must not see a page's failure. */
export function refreshView(): void {
  attempt(render);
}

function pageOf(view: Ui['view']): Markup {
  const draw = pages[view] ?? pages.messages;
  if (!draw) throw new Error(`render: no page for ${view}`);
  return draw();
}

function paintNewPage(stage: HTMLElement, page: Markup, key: string): void {
  isSeen = false;
  requestAnimationFrame(() => {
    isSeen = true;
  });
  paintAnew(stage, page);
  bindMedia(stage);
  moveIn(stage.firstElementChild);
  if (ui.view === 'chat') {
    restoreChatDraft();
    return;
  }
  bringCommentWords();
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

function repaintSamePage(stage: HTMLElement, page: Markup): void {
  const area = scrollArea();
  const top = isSeen || ui.scrollMemo?.[pageKey()] ? (area?.scrollTop ?? 0) : 0;
  const anchor = top > 0 && ui.view !== 'chat' ? captureScrollAnchor() : null;
  const typed = rememberTyped(stage);

  painting = true;
  try {
    if (paint(stage, page)) {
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

/** Repaints in the background never disturb what the member is watching. */
function mustNotTouch(): boolean {
  if (ui.view === 'zhiri') {
    if (!ui.zhiri?.forcePaint) return true;
    ui.zhiri.forcePaint = false;
  }
  if (isUrgent) return false;
  if (G.anyVideoPlaying?.()) return true;
  if (ui.view !== 'community') return false;
  const justScrolled = Date.now() - (ui.lastScrollAt ?? 0) < 2600;
  return Boolean(G.anyVideoStartedNearView?.() || (justScrolled && G.anyVideoStarted?.()));
}

/** An overlay that ended without cleaning up would keep every page from scrolling. */
function dropStaleLock(): void {
  if (!document.querySelector('.mask')) document.body.classList.remove('overlay-open');
}

/** Also when the page is being left: whoever reads the agreement first comes back to a filled form. */
function keepSignInDrafts(): void {
  ui.draftName = byId('authName', HTMLInputElement)?.value ?? ui.draftName;
  ui.draftPass = byId('authPass', HTMLInputElement)?.value ?? ui.draftPass;
  ui.draftAccount = byId('authAccount', HTMLInputElement)?.value ?? ui.draftAccount;
}

declare module '../core/app' {
  interface App {
    refreshView?(): void;
  }
}
G.refreshView = refreshView;

declare module './pages' {
  interface PageTools {
    /** Shows the frame and title that the member has just put on, wherever their face or name stands. */
    refreshVisibleDecor(): void;
  }
}
pages.refreshVisibleDecor = renderAtOnce;
