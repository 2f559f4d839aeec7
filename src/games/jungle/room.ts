/** The whole game: rules, board, screens and her thinking. */
import '../shared/board/sheets';
import './jungle.css';

import { followPage } from '../shared/music';
import { layer } from './layer';
import { music } from './sounds';
import { isPlaying } from './stage';

export const { pauseForBackground, resumeForBackground } = followPage(
  music,
  () => layer.isOpen() && isPlaying(),
);

export { showHistoryDetail } from './actions';
export { layer } from './layer';
export { close, enter } from './leave';
