import { Store } from '../../core/document/store';
import { render } from '../page/render';
import { change, ui } from '../state/ui';
import { isAtDoor } from '../state/where';

/**
 * Shows the view that the app begins with. Softly, a late reply of the server moves only those who
 * still wait at the door; everybody else sees what it has changed where they are.
 */
export function decideView(soft = false): void {
  if (ui.forceUpdate) {
    change({ view: 'community', tab: 'community', stack: [], chatId: null });
  } else if (isAtDoor() || !soft) {
    openFirstView();
  }
  render();
}

function openFirstView(): void {
  const { me, settings } = Store.get();
  if (!me.name || settings.signedOut) {
    ui.view = 'auth';
  } else if (!settings.tutorialDone) {
    ui.view = 'tutorial';
    ui.tutStep = 0;
  } else {
    ui.view = 'messages';
    ui.tab = 'messages';
  }
}
