import { byId } from '../../core/markup/dom';
import { followEnd, type ListPosition, listPosition, settleList } from '../../shell/page/scroll';

/** So close to the end (px), the reader follows what is said. */
const NEAR = 60;

/** Where its reader was before the list is painted. */
let before: ListPosition | null = null;
let toEnd = true;

const listNow = (): HTMLElement | null => byId('zhiriChatList');

/** The next painting shows the end, wherever the reader is. */
export function showEnd(): void {
  toEnd = true;
}

export function noteTalkPlace(): void {
  before = listPosition(listNow(), NEAR);
}

export function settleTalk(): void {
  const list = listNow();
  if (!list) return;
  settleList(list, toEnd ? null : before);
  toEnd = false;
}

export function followTalk(left: AbortSignal): void {
  const list = listNow();
  const follow = list && followEnd(list, NEAR);
  left.addEventListener('abort', () => follow?.disconnect());
}
