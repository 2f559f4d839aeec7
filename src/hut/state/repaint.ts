import { render } from '../../shell/render';
import { ui } from '../../shell/ui';

/** Its record is also used from elsewhere, such as by a game that pays, and outlives a visit. */
export function isInHut(): boolean {
  return ui.view === 'zhiri';
}

export function repaintHut(): void {
  if (isInHut()) render();
}
