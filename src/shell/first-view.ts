import { Store } from '../core/store';
import { render } from './render';
import { ui } from './ui';

/**
 * Opens the view that the app begins with. Softly, a late reply of the server moves only those who
 * still wait at the door.
 */
export function decideView(soft = false): void {
  const { me, settings } = Store.get();
  if (ui.forceUpdate) {
    Object.assign(ui, { view: 'community', tab: 'community', stack: [], chatId: null });
  } else if (soft && ui.view !== 'auth' && ui.view !== 'tutorial') {
    return;
  } else if (!me.name) {
    ui.view = 'auth';
  } else if (!settings.tutorialDone) {
    ui.view = 'tutorial';
    ui.tutStep = 0;
  } else {
    ui.view = 'messages';
    ui.tab = 'messages';
  }
  render();
}
