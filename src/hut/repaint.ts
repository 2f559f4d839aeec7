import { G } from '../core/app';
import { ui } from '../shell/ui';

/** The shell leaves the hut's page alone unless the hut itself asks. Only what differs is written. */
export function repaintHut(): void {
  if (ui.view !== 'zhiri') return;
  ui.zhiri = { ...ui.zhiri, forcePaint: true };
  G.refreshView?.();
}
