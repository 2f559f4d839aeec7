import { attempt } from '../core/base/attempt';
import { decideView } from './first-view';
import { openCard } from './focus-layer';
import { closeLayers, isPageCovered, topLayer } from './layers';
import { goBack, switchTab } from './navigate';
import { pageOf } from './pages';
import { toast } from './toast';
import { ui } from './ui';
import { forgetHistoryGuard, guardHistory } from './way-back';
import { home } from './where';

/** The phone's back key: closes what lies on top. False when nothing is left that the app could close. */
export function back(): boolean {
  if (ui.forceUpdate) {
    // Whatever lies over the community would hide it.
    closeLayers();
    decideView();
    toast('请先更新到最新版，更新前只能浏览社区');
    return true;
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
