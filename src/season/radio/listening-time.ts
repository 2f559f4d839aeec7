import { flag, record } from '../../core/base/read';
import { steadyNow } from '../../core/base/steady-clock';
import { ui } from '../../shell/state/ui';
import { takePoints } from '../board/board';
import { showFigures } from '../card-figures';
import { apiPost } from '../server';
import { listenPlaying, session } from './state';

const MINUTE = 60_000;
/** Sixty ticks of a second end a little before or after the minute. */
const JITTER = 1000;

const listened = { seconds: 0, reportedAt: Number.NEGATIVE_INFINITY, isReporting: false };

/** Listening earns points, for whoever looks at the app. */
export function countSecond(): void {
  if (!session.remote || !listenPlaying() || document.hidden) return;
  listened.seconds++;
  if (listened.seconds >= 60 && !listened.isReporting) void report();
}

async function report(): Promise<void> {
  const since = steadyNow() - listened.reportedAt;
  if (since < MINUTE) {
    if (since < MINUTE - JITTER) listened.seconds = 0;
    return;
  }
  const sec = listened.seconds;
  Object.assign(listened, { seconds: 0, reportedAt: steadyNow(), isReporting: true });
  const reply = record(await apiPost('/api/sonavel/listen-tick', { sec }).catch(() => null));
  listened.isReporting = false;
  if (!flag(reply.ok)) return;
  takePoints(reply);
  if (ui.view === 'community') showFigures();
}

export function forgetSeconds(): void {
  Object.assign(listened, { seconds: 0, reportedAt: Number.NEGATIVE_INFINITY });
}
