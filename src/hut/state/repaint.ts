import { render } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';

/** Its record is also used from elsewhere, such as by a game that pays, and outlives a visit. */
export function isInHut(): boolean {
  return ui.view === 'zhiri';
}

export function repaintHut(): void {
  if (isInHut()) render();
}
