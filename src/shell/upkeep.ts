import { G } from '../core/app';
import { attempt } from '../core/attempt';
import { checkClipboardAfterResume, checkClipboardPost, noteHidden } from './clipboard-links';
import { render } from './render';
import { seeOpenChat } from './see-chat';
import { refreshSelf } from './self-refresh';
import { ui } from './ui';
import { storeWords } from './unfinished-words';
import { checkUpdate } from './update';
import type { View } from './views';

const EVERY = 30_000;
const EVERY_ON_PROGRESS = 20_000;
const COLD_START = 1500;

/** What is earned elsewhere shows here without leaving the page. */
const SHOWS_PROGRESS: ReadonlySet<View> = new Set(['achievements', 'profile', 'level']);

let isRunning = false;

/** Looks after updates, the account and the clipboard, now and whenever the member comes back. */
export function startUpdatePoll(): void {
  if (isRunning) return;
  isRunning = true;
  let wasHidden = false;

  setInterval(() => {
    if (document.hidden) return;
    void checkUpdate();
    void refreshSelf();
    showTimePass();
  }, EVERY);
  setInterval(() => {
    if (!document.hidden && SHOWS_PROGRESS.has(ui.view)) void refreshSelf();
  }, EVERY_ON_PROGRESS);

  document.addEventListener('visibilitychange', () => {
    if (document.hidden) {
      wasHidden = true;
      noteHidden();
      storeWords();
      pauseMusic();
    } else {
      resumeMusic();
      seeOpenChat();
      comeBack();
    }
  });
  window.addEventListener('focus', comeBack);
  window.addEventListener('pageshow', comeBack);

  // A link copied before the app was started.
  setTimeout(() => {
    if (!wasHidden) checkClipboardPost();
  }, COLD_START);
  void refreshSelf();
}

const SHOWS_TIME: ReadonlySet<View> = new Set(['messages', 'chat', 'community', 'postDetail']);

/** What has come "just now" does not stay so, and who may not write in a chat may do so later. */
function showTimePass(): void {
  if (SHOWS_TIME.has(ui.view)) render();
}

function comeBack(): void {
  showTimePass();
  checkClipboardAfterResume();
  void checkUpdate({ force: true });
  void refreshSelf();
}

function pauseMusic(): void {
  if (ui.view === 'thanks') G.stopThanksBgm?.();
  attempt(() => G.Zhiri?.stopAudio?.());
}

function resumeMusic(): void {
  if (ui.view === 'thanks' && !ui.thanksMuted && !G.thanksBgmStarted?.()) G.startThanksBgm?.();
  if (ui.view === 'zhiri') attempt(() => G.Zhiri?.resumeAudio?.());
}
