import type { Overview } from './overview';

/**
 * Rows that shrink, come or go move all others. Until the operator has seen it, no button takes the tap that
 * was meant for its neighbour.
 */
const SEEN_AFTER = 350;

let timer = 0;

export function rowsMoved(): void {
  const rows = document.querySelector('.adm-main');
  if (!rows) return;
  rows.classList.add('moving');
  clearTimeout(timer);
  timer = window.setTimeout(() => rows.classList.remove('moving'), SEEN_AFTER);
}

/** The same for two overviews whose rows stand where they stood. */
export function orderOf(overview: Overview | null): string {
  if (!overview) return '';
  const { reports, listenReports, listenQueue, users } = overview;
  const handled = [...reports, ...listenReports].map(({ id, status }) => [id, status]);
  return JSON.stringify([handled, listenQueue.map(({ id }) => id), users.map(({ uid }) => uid)]);
}
