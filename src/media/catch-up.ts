import { render } from '../shell/render';
import { ui } from '../shell/ui';

/**
 * The comments of an open post wait while its film or song plays, and show when it ends. The feed waits
 * longer: it must not move under the finger that has just paused something.
 */
export function showWhatWaited(): void {
  if (ui.view === 'postDetail') render();
}
