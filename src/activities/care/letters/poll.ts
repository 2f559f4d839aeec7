import { fetchUnread } from './counts';

const EVERY = 60_000;

/** Keeps the number of waiting letters current wherever the app shows it. */
export function startUnreadPoll(): void {
  const look = (): void => {
    if (!document.hidden) void fetchUnread();
  };
  setInterval(look, EVERY);
  document.addEventListener('visibilitychange', look);
  void fetchUnread();
}
