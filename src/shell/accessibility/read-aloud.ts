import { G } from '../../core/base/app';
import type { MarkupItem } from '../../core/markup/html';

/** Whoever has the screen read out does not want more lines than this in one go. */
const MOST = 6;

/** ms; by then readers of the screen have heard of what is written now. */
const HEARD_AFTER = 1000;

const heard = new WeakMap<Element, number>();

/**
 * Called before the items of any list are written. A log reads out whatever joins it, but older lines are no
 * news, nor is a whole talk that has just been fetched.
 */
function readOnlyNews(
  list: Element,
  before: readonly MarkupItem[],
  after: readonly MarkupItem[],
): void {
  if (!list.matches('[role="log"]') || isNews(before, after)) return;
  list.ariaBusy = 'true';
  clearTimeout(heard.get(list));
  heard.set(
    list,
    window.setTimeout(() => list.removeAttribute('aria-busy'), HEARD_AFTER),
  );
}

/** A few lines at the end of what stands there, and nothing else. */
export function isNews(before: readonly MarkupItem[], after: readonly MarkupItem[]): boolean {
  const known = new Set(before.map(({ key }) => key));
  const joined = after.filter(({ key }) => !known.has(key));
  const isOther = before.length > 0 && joined.length === after.length;
  const end = after.slice(after.length - joined.length);
  return !isOther && joined.length <= MOST && end.every((item, i) => item === joined[i]);
}

declare module '../../core/base/app' {
  interface App {
    readOnlyNews?: typeof readOnlyNews;
  }
}
G.readOnlyNews = readOnlyNews;
