import { Store } from '../core/store';

const NEW_DAY = 'qnl:new-day';

/** The community's day that the screens have been painted in. */
let shown = '';

/** A phone that lay open overnight shows tasks, points and chances of yesterday until it asks anew. */
export function heedServerDay(): void {
  const { serverDay } = Store.get().me;
  if (!serverDay || serverDay === shown) return;
  if (shown) document.dispatchEvent(new Event(NEW_DAY));
  shown = serverDay;
}

/** Runs on each new day of the server, for what it counts by days. */
export function onNewDay(run: () => unknown, until: AbortSignal): void {
  document.addEventListener(NEW_DAY, () => run(), { signal: until });
}
