import { Store } from '../../core/document/store';
import { paintLayers } from '../frame/layers';
import { checkUpdate } from '../news/update';
import { storeDrafts } from '../page/drafts';
import { renderQuietly } from '../page/render';
import { pauseMusic, resumeMusic } from '../phone/music';
import { seeOpenChat } from '../sync/see-chat';
import { refreshSelf } from '../sync/self-refresh';
import { checkClipboardAfterResume, checkClipboardPost, noteHidden } from './clipboard-links';

const EVERY = 30_000;
const COLD_START = 1500;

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
    // What has come "just now" does not stay so, and who may not write in a chat may do so later.
    renderQuietly();
  }, EVERY);

  document.addEventListener('visibilitychange', () => {
    if (document.hidden) {
      wasHidden = true;
      noteHidden();
      putAway();
      pauseMusic();
    } else {
      resumeMusic();
      seeOpenChat();
      comeBack();
    }
  });
  // A reload puts the page away without hiding it first.
  window.addEventListener('pagehide', putAway);
  window.addEventListener('focus', comeBack);
  window.addEventListener('pageshow', comeBack);

  // A link copied before the app was started.
  setTimeout(() => {
    if (!wasHidden) checkClipboardPost();
  }, COLD_START);
  void refreshSelf();
}

/** The phone may end a page that nobody sees. */
function putAway(): void {
  storeDrafts();
  Store.flush();
}

function comeBack(): void {
  renderQuietly();
  // It may be another day by now.
  paintLayers();
  checkClipboardAfterResume();
  void checkUpdate({ force: true });
  void refreshSelf();
}
