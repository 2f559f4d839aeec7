import { fetchUnread } from './letters/counts';
import { sendWaiting } from './load';

const EVERY = 60_000;

/**
 * Keeps the number of waiting letters current wherever the app shows it, and sends what waits for the
 * server as soon as it answers again.
 */
export function startPoll(): void {
  const look = async (): Promise<void> => {
    if (!document.hidden && (await fetchUnread())) await sendWaiting();
  };
  setInterval(look, EVERY);
  document.addEventListener('visibilitychange', look);
  void look();
}
