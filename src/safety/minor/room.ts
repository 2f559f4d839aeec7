/*
 * Brings the zone's styles, registers its actions and page as soon as it is loaded, and hands out
 * its dialogs and strip.
 */
import '../tones.css';
import './minor.css';
import { addActions } from '../../core/markup/act';
import { addPages } from '../../shell/state/pages';
import { minorActions } from './actions';
import { renderZone } from './zone-page';

export { appeal, forcedNotice } from './appeal';
export { changePin, exit, toggle } from './pin-dialogs';
export { showStrip } from './strip';
export { renderZone };

addActions(minorActions);
addPages({ minor: renderZone });
