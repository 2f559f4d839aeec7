import { attempt } from '../core/attempt';
import { isTyping, openCard } from './focus-layer';
import { topLayer } from './layers';

/** Whether something may come by itself: nobody is asked, told or shown anything, plays or writes. */
export function isFree(): boolean {
  const top = topLayer();
  if (top && (!top.isScreen || top.atStake?.())) return false;
  return !openCard() && !isTyping();
}

/** After one thing the member has a moment before the next comes. */
const AGAIN = 600;

const waiting: (() => unknown)[] = [];
let timer = 0;

/**
 * For everything that comes by itself, such as a notice: it waits until it disturbs nobody, and comes in its
 * turn. By then it may be out of date, which `show` asks first.
 */
export function whenFree(show: () => unknown, after = 0): void {
  setTimeout(() => {
    waiting.push(show);
    if (!timer) next();
  }, after);
}

function next(): void {
  timer = 0;
  // One that fails keeps none of the others back.
  if (isFree()) attempt(() => waiting.shift()?.());
  if (waiting.length) timer = window.setTimeout(next, AGAIN);
}
