import type { Inside } from './phone';

interface Scheduler {
  postTask(task: () => void, options: { priority: 'user-blocking' }): unknown;
}

/**
 * Runs in a page before its scripts: goes to the community as soon as there is a way, and notes in
 * `firstPost` after how many milliseconds the first post was on the screen.
 */
export function noteFirstPost(): void {
  const page = window as unknown as Inside & { scheduler: Scheduler };
  const isShown = () => {
    const mask = document.getElementById('bootMask');
    return document.querySelector('.post') && (!mask || mask.hidden || mask.style.opacity === '0');
  };
  const firstPost = new Promise<number>((resolve) => {
    const look = () => {
      if (document.querySelector('#tabbar:not([hidden]) .tab')) page.G.app.switchTab('community');
      if (!isShown()) return;
      changes.disconnect();
      // Asked for within a frame, it happens when the frame is done, before any of the pictures arrives.
      requestAnimationFrame(() =>
        page.scheduler.postTask(() => resolve(performance.now()), { priority: 'user-blocking' }),
      );
    };
    const changes = new MutationObserver(look);
    changes.observe(document, { subtree: true, childList: true, attributes: true });
  });
  Object.assign(window, { firstPost });
}
