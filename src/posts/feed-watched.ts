import { anyVideoStarted, anyVideoStartedNearView } from '../media/videos';
import { ui } from '../shell/state/ui';

const JUST_NOW = 2600;

/** News wait while a film is near the eyes, and soon after the feed was moved with one in it. */
export function isFeedWatched(): boolean {
  const justScrolled = Date.now() - (ui.lastScrollAt ?? 0) < JUST_NOW;
  return anyVideoStartedNearView() || (justScrolled && anyVideoStarted());
}
