import { refreshSelf } from '../../shell/self-refresh';

const EVERY = 20_000;

/** Progress that is earned elsewhere shows without leaving the page. */
export function stayCurrent(left: AbortSignal): void {
  const timer = setInterval(() => void refreshSelf(), EVERY);
  left.addEventListener('abort', () => clearInterval(timer));
}
