import { attempt } from '../../core/base/attempt';
import { byId } from '../../core/markup/dom';
import { enterLayer, TYPED_IN } from './focus-layer';
import { isPageCovered, layers, type OpenLayer, topLayer } from './layers';
import { syncStatusBar } from './system-bars';
import { renderTabbar } from './tabbar';

/** Above everything that belongs to the page, also the cards that it paints over itself; below the toast. */
const LOWEST = 52;

/** Leads back to where the member was, by what was opened. */
const waysBack = new Map<OpenLayer, () => void>();

/** Lays it over everything else, also when it is open already. Its element stands in the frame. */
export function putOnTop(layer: OpenLayer): void {
  remove(layer);
  layers.push(layer);
  shut(layer.element, false);
  const wayBack = enterLayer(layer.element, layer.leavesKeyboard);
  if (!waysBack.has(layer)) waysBack.set(layer, wayBack);
  // First, since whatever it shows would be styled anew when touch is taken from it.
  if (layer.element.getAnimations().length) setTimeout(noteCover, COME_IN);
  else noteCover();
  settle();
}

export function takeAway(layer: OpenLayer): void {
  if (!layers.includes(layer)) return;
  remove(layer);
  // What is covered would not take the focus back.
  noteCover();
  settle();
  waysBack.get(layer)?.();
  waysBack.delete(layer);
  const top = topLayer();
  if (top && !top.element.contains(document.activeElement)) {
    enterLayer(top.element, top.leavesKeyboard);
  }
  // What was covered could not follow what changed above it, such as the coins in its head.
  top?.paint?.();
}

function remove(layer: OpenLayer): void {
  const at = layers.indexOf(layer);
  if (at >= 0) layers.splice(at, 1);
}

/** Height, touch, focus, the phone's bars and the tabs follow the order. */
function settle(): void {
  for (const [i, { element, mask }] of layers.entries()) {
    for (const part of mask ? [mask, element] : [element]) part.style.zIndex = String(LOWEST + i);
  }
  shutBeneath();
  attempt(renderTabbar);
  attempt(syncStatusBar);
}

function shutBeneath(): void {
  const top = topLayer();
  for (const part of byId('frame')?.children ?? []) {
    if (part instanceof HTMLElement && !part.matches('.toast')) shut(part, isBeneath(part, top));
  }
}

/** What joins the page while something lies over it, such as the small player, lies beneath as well. */
export function keepBeneath(): void {
  const frame = byId('frame');
  if (frame) new MutationObserver(shutBeneath).observe(frame, { childList: true });
}

function isBeneath(part: HTMLElement, top: OpenLayer | undefined): boolean {
  if (!top || top.leavesKeyboard) return false;
  return part !== top.mask && !part.contains(top.element);
}

/** Web view 88 does not know `inert`: there readers go by the other mark, and `keepFocusOnTop` does the rest. */
function shut(part: HTMLElement, isShut: boolean): void {
  if (part.inert === isShut) return;
  part.inert = isShut;
  part.ariaHidden = isShut ? 'true' : null;
}

/** By then a screen that rises over the page has covered it. */
const COME_IN = 300;

/** The page rests while it is covered. */
function noteCover(): void {
  const stage = byId('stage');
  if (!stage) return;
  if (isPageCovered()) forgetTappedText(stage);
  stage.classList.toggle('is-covered', isPageCovered());
}

/**
 * A tap on a text leaves a caret there that nobody sees. The browser asks before each frame where it is, and
 * would style and lay out the covered page for the answer.
 */
function forgetTappedText(page: HTMLElement): void {
  const selection = document.getSelection();
  const place = selection?.isCollapsed ? selection.anchorNode : null;
  if (!page.contains(place)) return;
  const element = place instanceof Element ? place : place?.parentElement;
  if (!element?.closest(TYPED_IN)) selection?.removeAllRanges();
}
