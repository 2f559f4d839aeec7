import { wait } from '../core/server/http';
import { hideWait, showWait } from '../shell/frame/wait';
import { whenFree } from '../shell/frame/when-free';
import { belongings } from '../shell/state/belongings';
import { needsName } from './coins/wallet';
import { isInHut } from './state/repaint';
import { exchanged, pullOnce } from './state/sync';

/** Whoever has a hut already is not asked for a name again, as long as the server answers by then. */
const PATIENCE = 4000;
const TEST_AFTER = 520;

/** Another phone of the member may have told her how to call them. */
export async function listenForName(): Promise<void> {
  if (!needsName()) return;
  pullOnce();
  await Promise.race([exchanged(), wait(PATIENCE)]);
}

/** The personality test belongs to her hut: it begins once she knows the member, who else is sent there first. */
export async function askForTest(begin: () => void, nameFirst: () => void): Promise<void> {
  if (needsName()) {
    const waiting = showWait();
    await listenForName();
    // Whoever went on meanwhile is not torn back.
    if (!hideWait(waiting)) return;
  }
  if (!needsName()) {
    begin();
    return;
  }
  window.__qnlPendingMbti = true;
  nameFirst();
  // The server may still have the name, only later.
  await exchanged();
  if (!needsName()) whenFree(() => isInHut() && openPendingTest());
}

belongings.push(() => {
  window.__qnlPendingMbti = false;
});

/** A member had asked for the test, and was sent to the hut for a name first. */
export function openPendingTest(): void {
  if (!window.__qnlPendingMbti) return;
  window.__qnlPendingMbti = false;
  setTimeout(() => window.QNL_SV?.open?.('mbti', { inside: true }), TEST_AFTER);
}
