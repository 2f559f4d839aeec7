import type { Inside } from './phone';

/**
 * Runs in a page before its scripts: goes to the community as soon as there is a way, and notes in
 * `firstPost` after how many milliseconds the first post was on the screen.
 */
export function noteFirstPost(): void {
  const page = window as unknown as Inside;
  const isShown = () => {
    const mask = document.getElementById('bootMask');
    return document.querySelector('.post') && (!mask || mask.hidden || mask.style.opacity === '0');
  };
  const firstPost = new Promise<number>((resolve) => {
    const look = () => {
      if (document.querySelector('#tabbar:not([hidden]) .tab')) page.G.app.switchTab('community');
      if (!isShown()) return;
      changes.disconnect();
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now())));
    };
    const changes = new MutationObserver(look);
    changes.observe(document, { subtree: true, childList: true, attributes: true });
  });
  Object.assign(window, { firstPost });
}
