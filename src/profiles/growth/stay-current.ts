import { every } from '../../core/base/every';
import { refreshSelf } from '../../shell/sync/self-refresh';

const EVERY = 20_000;

/** Progress that is earned elsewhere shows without leaving the page. */
export function stayCurrent(left: AbortSignal): void {
  every(EVERY, refreshSelf, left);
}
