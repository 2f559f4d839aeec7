import { byId } from '../../core/dom';

/** So close to the end (px), the reader follows what is said. */
const NEAR = 60;

/** The list before it is painted: how far its reader is from the end. */
let before: { fromEnd: number; isNear: boolean } | null = null;
let toEnd = true;

const listNow = (): HTMLElement | null => byId('zhiriChatList');

/** The next painting shows the end, wherever the reader is. */
export function showEnd(): void {
  toEnd = true;
}

export function noteTalkPlace(): void {
  const list = listNow();
  before = list && {
    fromEnd: list.scrollHeight - list.scrollTop,
    isNear: isNearEnd(list),
  };
}

export function settleTalk(): void {
  const list = listNow();
  if (!list) return;
  if (toEnd || !before || before.isNear) list.scrollTop = list.scrollHeight;
  else list.scrollTop = list.scrollHeight - before.fromEnd;
  toEnd = false;
}

/** Keeps the end in sight while the keyboard, a tall composer or a late picture takes room. */
export function followTalk(left: AbortSignal): void {
  const list = listNow();
  if (!list) return;
  let isNear = true;
  const note = (): void => {
    isNear = isNearEnd(list);
  };
  const follow = new ResizeObserver(() => {
    if (isNear) list.scrollTop = list.scrollHeight;
  });
  follow.observe(list);
  for (const part of list.children) follow.observe(part);
  list.addEventListener('scroll', note, { passive: true });
  left.addEventListener('abort', () => follow.disconnect());
}

function isNearEnd(list: HTMLElement): boolean {
  return list.scrollHeight - list.scrollTop - list.clientHeight < NEAR;
}
