/** The game itself: screens, rules and her thinking. */
import './chess.css';
import '../shared/board/sheets';
import './actions';

import { followPage, silenceOthers } from '../shared/music';
import { layer } from './layer';
import { enter } from './leave';
import { music } from './music';

export const { pauseForBackground, resumeForBackground } = followPage(music, layer.isOpen);

export function open(onClose?: () => void): void {
  silenceOthers();
  enter(onClose);
}

export { hooks } from './hooks';
export { layer } from './layer';
export { close } from './leave';
