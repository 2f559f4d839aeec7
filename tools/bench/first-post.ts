import type { Inside } from './phone';

export interface FirstPost {
  /** After how many milliseconds it was on the screen. */
  at: number;
  /** Of the page at that moment. */
  markup: string;
}

/** Runs in a page before its scripts: goes to the community as soon as there is a way, and waits for a post. */
export function noteFirstPost(): void {
  const page = window as unknown as Inside;
  const isShown = () => {
    const mask = document.getElementById('bootMask');
    return document.querySelector('.post') && (!mask || mask.hidden || mask.style.opacity === '0');
  };
  const firstPost = new Promise<FirstPost>((resolve) => {
    const look = () => {
      if (document.querySelector('#tabbar:not([hidden]) .tab')) page.G.app.switchTab('community');
      if (!isShown()) return;
      changes.disconnect();
      const markup = document.getElementById('stage')?.innerHTML ?? '';
      // What is sent within a frame arrives when the frame is done.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => resolve({ at: performance.now(), markup });
      requestAnimationFrame(() => port2.postMessage(null));
    };
    const changes = new MutationObserver(look);
    changes.observe(document, { subtree: true, childList: true, attributes: true });
  });
  Object.assign(window, { firstPost });
}
