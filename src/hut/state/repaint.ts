import { render } from '../../shell/render';
import { ui } from '../../shell/ui';

/** Whoever changes the hut from elsewhere, such as a game that pays, leaves the screen alone. */
export function repaintHut(): void {
  if (ui.view === 'zhiri') render();
}
