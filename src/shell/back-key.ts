import { G } from '../core/app';
import { byId } from '../core/dom';
import { applyView, armHutHistory, forgetHutHistory, goBack, switchTab } from './navigate';
import { closeOverlay, overlayOpen } from './overlay';
import { toast } from './toast';
import { ui } from './ui';

/** The phone's back key: closes what lies on top. False when nothing is left that the app could close. */
export function back(): boolean {
  if (ui.forceUpdate) {
    ui.stack = [];
    if (ui.view !== 'community') applyView('community', { tab: 'community' });
    toast('请先更新到最新版，更新前只能浏览社区');
    return true;
  }
  if (closeSeason()) return true;
  // The hut goes back pane by pane and asks before it is left, whatever lies over it.
  if (ui.view === 'zhiri' && G.Zhiri?.back) {
    G.Zhiri.back();
    return true;
  }
  if (G.viewerOpen?.()) {
    G.closeViewer?.();
    return true;
  }
  if (overlayOpen()) {
    closeOverlay();
    return true;
  }
  if (ui.view === 'tutorial') {
    switchTab('messages');
    return true;
  }
  if (ui.view === 'auth') return false;
  if (ui.stack.length) {
    goBack();
    return true;
  }
  // A guest has no messages to return to.
  const home = ui.guest ? 'community' : 'messages';
  if (ui.view === home) return false;
  switchTab(home);
  return true;
}

function closeSeason(): boolean {
  try {
    if (!G.SV?.isOpen?.()) return false;
    const chat = byId('svChatPage');
    if (chat) chat.remove();
    else G.SV.close?.();
    return true;
  } catch {
    return false;
  }
}

/** A back swipe is a step in the page's history. In the hut it means what the back key means there. */
export function bindBackSwipe(): void {
  window.addEventListener('popstate', () => {
    if (ui.view !== 'zhiri') {
      forgetHutHistory();
      return;
    }
    // The swipe has used up the hut's entry.
    armHutHistory();
    try {
      G.Zhiri?.back?.();
    } catch {
      // The hut stays as it is, and the next swipe asks again.
    }
  });
}
