import { attempt } from '../../core/base/attempt';
import { openCard } from '../frame/focus-layer';
import { closeLayers, isPageCovered, topLayer } from '../frame/layers';
import { mustUpdate } from '../frame/must-update';
import { goBack, switchTab } from '../page/navigate';
import { forgetHistoryGuard, guardHistory } from '../page/way-back';
import { pageOf } from '../state/pages';
import { ui } from '../state/ui';
import { home } from '../state/where';
import { decideView } from '../sync/first-view';

/** The phone's back key: closes what lies on top. False when nothing is left that the app could close. */
export function back(): boolean {
  if (ui.forceUpdate) {
    // Whatever lies over the community would hide it.
    closeLayers();
    decideView();
    return mustUpdate();
  }
  const page = pageOf(ui.view);
  const top = topLayer();
  if (top && (isPageCovered() || !page.ownsWayBack)) {
    top.back();
    return true;
  }
  if (page.back) return page.back();
  if (ui.stack.length) {
    goBack();
    return true;
  }
  if (ui.view === home()) return false;
  switchTab(home());
  return true;
}

/** A back swipe is a step in the page's history. Where the page is asked first, it means the back key. */
export function bindBackSwipe(): void {
  window.addEventListener('popstate', () => {
    const page = pageOf(ui.view);
    forgetHistoryGuard();
    if (!page.ownsWayBack) return;
    guardHistory();
    // The page stays as it is when it fails, and the next swipe asks again.
    attempt(back);
  });
}

/** On a keyboard, Escape is the back key for whatever lies over a page. */
export function bindEscape(): void {
  document.addEventListener('keydown', (event) => {
    if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return;
    if (topLayer() || openCard()) attempt(back);
  });
}
