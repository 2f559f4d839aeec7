import { API } from '../../core/api';
import { G } from '../../core/base/app';
import { askAny, inShell } from '../../core/base/native';
import { number } from '../../core/base/read';
import { pad } from '../../core/base/time';
import { demonstrateWith } from '../../core/document/document';
import { Store } from '../../core/document/store';
import { byId } from '../../core/markup/dom';
import { maybeAnnounce } from '../news/notices';
import { settleDeeds } from '../page/deed';
import { loadDrafts } from '../page/drafts';
import { fetchRoomsWhenIdle } from '../page/room';
import { updateNet } from '../phone/net-bar';
import { applyTheme, moveToSeasonTheme } from '../state/theme';
import { ui } from '../state/ui';
import { bringBackKeys } from '../sync/changing-keys';
import { decideView } from '../sync/first-view';
import { hideBoot } from './boot-mask';
import { bootRemote } from './boot-remote';
import { captureTravelInvite, openPostFromHash, openQuizFromHash } from './deep-links';
import { startUpdatePoll } from './upkeep';

/** By then the first screen stands, and whoever wanted to read it does. */
const QUIET = 5000;

/** Brings the app up, once, when every room has loaded. */
export async function boot(): Promise<void> {
  // First the server: it decides what an empty phone begins with.
  API.init();
  if (!API.isRemote()) demonstrateWith((await import('../../core/document/demo-seed')).seed);
  Store.load();
  loadDrafts();
  bringBackKeys();
  captureTravelInvite();
  G.recoverSendingPosts?.();
  G.recoverSendingMessages?.();
  G.purgeLegacySelfPosts?.();

  fitScreen();
  moveToSeasonTheme();
  applyTheme();
  updateNet(true);
  for (const change of ['online', 'offline']) window.addEventListener(change, () => updateNet());

  startUpdatePoll();
  G.startPostsPoll?.();
  ui.perm = G.readPerm?.() ?? null;
  G.refreshNotifyDiag?.();

  if (API.isRemote()) {
    void bootRemote();
  } else {
    decideView();
    hideBoot();
    maybeAnnounce();
  }
  // Their rooms know how to look for what the last run has left open.
  setTimeout(() => void fetchRoomsWhenIdle().then(settleDeeds), QUIET);
  setTimeout(openPostFromHash, 200);
  setTimeout(openQuizFromHash, 260);
}

/** Keeps the page clear of the phone's own bars. A browser has none, so the frame draws its own. */
function fitScreen(): void {
  measureLetters();
  document.body.classList.toggle('native', inShell());
  if (inShell()) {
    setInset('--sbh', 'statusBarHeight', 30);
    setInset('--sab', 'navigationBarHeight', 28);
    return;
  }
  const clock = byId('fakeClock');
  const now = new Date();
  if (clock) clock.textContent = `${now.getHours()}:${pad(now.getMinutes())}`;
}

/** Many phones enlarge all text, and with it each line, but no other length: not even one in `em`. */
function measureLetters(): void {
  const { style } = document.documentElement;
  style.lineHeight = '100px';
  const shown = Number.parseFloat(getComputedStyle(document.documentElement).lineHeight);
  style.lineHeight = '';
  style.setProperty('--letters', String(shown / 100));
}

/** The shell counts in pixels of the screen, the page in its own. */
function setInset(
  name: `--${string}`,
  bar: 'statusBarHeight' | 'navigationBarHeight',
  most: number,
): void {
  const answer = askAny(bar);
  if (answer === undefined) return;
  const height = Math.max(0, number(answer)) / (window.devicePixelRatio || 1);
  document.documentElement.style.setProperty(name, `${Math.min(height, most)}px`);
}
