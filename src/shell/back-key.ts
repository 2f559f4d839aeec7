import { G } from '../core/app';
import { attempt } from '../core/attempt';
import { closeBirthdaySplash } from './birthday-splash';
import { decideView } from './first-view';
import { closeLayers, topLayer } from './layers';
import { goBack, switchTab } from './navigate';
import { closeOverlay, overlayOpen } from './overlay';
import { pageOf } from './pages';
import { toast } from './toast';
import { ui } from './ui';
import { stopWaiting } from './wait';
import { forgetHistoryGuard, guardHistory } from './way-back';
import { home } from './where';

/** The phone's back key: closes what lies on top. False when nothing is left that the app could close. */
export function back(): boolean {
  if (closeBirthdaySplash()) return true;
  if (ui.forceUpdate) {
    // Whatever lies over the community would hide it.
    G.closeViewer?.();
    closeOverlay();
    closeLayers();
    decideView();
    toast('请先更新到最新版，更新前只能浏览社区');
    return true;
  }
  if (stopWaiting()) return true;
  const page = pageOf(ui.view);
  const layer = topLayer();
  if (layer?.coversDialogs) {
    layer.back();
    return true;
  }
  if (!layer && page.ownsWayBack && page.back) return page.back();
  if (G.viewerOpen?.()) {
    G.closeViewer?.();
    return true;
  }
  if (overlayOpen()) {
    closeOverlay();
    return true;
  }
  if (layer) {
    layer.back();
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
