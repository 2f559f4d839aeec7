import { closest } from '../../core/markup/dom';
import type { Painted } from '../../core/markup/paint';

/**
 * In a busy hour a list sorts itself between a look and the touch, and another chat opens than the one that was
 * meant. So the page holds still under a finger, and one that comes right after news finds what it reached for:
 *
 *       0 ms   a message comes, and its chat moves to the top
 *     200 ms   another one comes, and has to wait: nobody could follow a list that never rests
 *     300 ms   a finger comes down, still for what stood there before: that is put back
 *     360 ms   the finger is lifted, and its click opens the chat that was meant
 *     660 ms   if it has led nowhere else, all news are shown
 */
const UNSEEN = 400;
const REST = 1000;
/** After news that move nothing it rests so many times as long as they took. */
const TIMES = 10;
/**
 * More new rows at once are what the member has waited for, such as the talk of a chat that was just opened: no finger
 * takes them away again.
 */
const FEW = 3;
const AFTER_TOUCH = 300;
/** By then a tap is over, or a menu open. The phone may also have called the finger off without a word. */
const LONGEST_TOUCH = 1500;

/** Runs while the page holds still. */
let timer = 0;
let isBehind = false;
/** What the page showed before its last news. */
let before: { page: Painted; until: number } | null = null;

/** Whether news have to wait. They are shown when the page may move again. */
export function holdsStill(): boolean {
  isBehind ||= timer !== 0;
  return timer !== 0;
}

/** All has been shown, for the member has done something. */
export function letGo(): void {
  clearTimeout(timer);
  timer = 0;
  isBehind = false;
  before = null;
}

/** Other rows have come since, as for whoever scrolls: what the page showed before would lack them. */
export function forgetBefore(): void {
  before = null;
}

/**
 * News have just changed the page, which took so long (ms). Where they have moved something, it rests for a while. A
 * slow phone would else do nothing but show news, and answer no tap.
 */
export function noteNews(old: Painted, page: Painted, time: number): void {
  const isMoved = hasMoved(old, page);
  if (isMoved) before = { page: old, until: performance.now() };
  const rest = isMoved ? REST : Math.min(REST, time * TIMES);
  if (rest) holdStill(rest);
}

function hasMoved(old: Painted, page: Painted): boolean {
  let isMoved = false;
  for (const [name, items] of page.lists) {
    const before = old.lists.get(name) ?? [];
    const known = new Set(before.map(({ key }) => key));
    if (items.filter(({ key }) => !known.has(key)).length > FEW) return false;
    isMoved ||= before.some(({ key }, i) => items[i] && items[i].key !== key);
  }
  return isMoved;
}

let showNews = (): void => {};

function holdStill(time: number): void {
  clearTimeout(timer);
  timer = window.setTimeout(() => {
    const wasBehind = isBehind;
    letGo();
    if (wasBehind) showNews();
  }, time);
}

export function bindReach(putBack: (page: Painted) => void, show: () => void): void {
  showNews = show;
  const on = (
    type: 'pointerdown' | 'pointerup' | 'pointercancel',
    run: (event: PointerEvent) => void,
  ): void => window.addEventListener(type, run, true);
  on('pointerdown', ({ timeStamp, target }) => {
    const shown = before;
    before = null;
    holdStill(LONGEST_TOUCH);
    // A busy phone may hear of the finger only after it has shown the news.
    const isUnseen = shown && timeStamp - shown.until < UNSEEN;
    // Beside the rows, as in a dialog over them, it meant none.
    if (!isUnseen || !closest(target, '#stage [data-list]')) return;
    isBehind = true;
    putBack(shown.page);
  });
  // One that begins to scroll is called off.
  for (const end of ['pointerup', 'pointercancel'] as const) {
    on(end, () => timer && holdStill(AFTER_TOUCH));
  }
}
