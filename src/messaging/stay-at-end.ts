import { byId } from '../core/dom';
import { chatOnScreen } from './temporary-chat';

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
    if (!list) return;
    list.classList.toggle('from-end', awaitsOlder());
    watch(list);
  });
}

/** The list of chats brings the last few messages of each. Whoever has said fewer has said no more. */
const LAST_FEW = 4;

/** What can be read already keeps its place when the older messages join above it. */
function awaitsOlder(): boolean {
  const chat = chatOnScreen();
  const isPart = chat?.historyPending && !chat.historyLoaded;
  return Boolean(isPart && chat.messages.length >= LAST_FEW);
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
