import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';

/**
 * The comments of an open post wait while its film or song plays, and show when it ends. The feed waits
 * longer: it must not move under the finger that has just paused something.
 */
export function showWhatWaited(): void {
  if (ui.view === 'postDetail') render();
}
