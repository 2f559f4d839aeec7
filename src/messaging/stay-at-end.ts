import { byId } from '../core/dom';

/**
 * Whoever reads the end of a chat keeps it in sight while the field grows with its text, the keyboard
 * comes up or a film finds its size late. Browsers keep the top of what is seen instead.
 */
let follow: ResizeObserver | null = null;
let watched: HTMLElement | null = null;

/** Called after every navigation, before the page is painted. */
export function watchChatEnd(): void {
  requestAnimationFrame(() => {
    const list = byId('chatScroll');
    if (list === watched) return;
    follow?.disconnect();
    watched = list;
    if (list) watch(list);
  });
}

/** Less than a line from the end (px). */
const NEAR = 8;

function watch(list: HTMLElement): void {
  const isAtEnd = () => list.scrollHeight - list.scrollTop - list.clientHeight < NEAR;
  let reading = isAtEnd();
  // A new size alone scrolls nothing, so this is the reader's own doing.
  list.addEventListener('scroll', () => {
    reading = isAtEnd();
  });
  follow = new ResizeObserver(() => {
    if (reading) list.scrollTop = list.scrollHeight;
  });
  follow.observe(list);
  const rows = list.querySelector('.chat-rows');
  if (rows) follow.observe(rows);
}
