import { byId } from '../core/markup/dom';
import { followEnd } from '../shell/page/scroll';

/** Less than a line from the end (px). */
const NEAR = 8;

let follow: ResizeObserver | null = null;
let watched: HTMLElement | null = null;

/** Called after every navigation, before the page is painted. */
export function watchChatEnd(): void {
  requestAnimationFrame(() => {
    const list = byId('chatScroll');
    if (list === watched) return;
    follow?.disconnect();
    watched = list;
    follow = list && followEnd(list, NEAR);
  });
}
