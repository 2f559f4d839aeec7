import { byId } from '../core/dom';
import { followEnd } from '../shell/scroll';
import { chatOnScreen } from './temporary-chat';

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
    if (!list) return;
    list.classList.toggle('from-end', awaitsOlder());
    follow = followEnd(list, NEAR);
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
