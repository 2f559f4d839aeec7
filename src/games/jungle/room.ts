/** The whole game: rules, board, screens and her thinking. */
// The wallet comes along with whoever pays into it.
import '../../hut/offer';
import '../shared/board/sheets';
import './jungle.css';

import { followPage } from '../shared/music';
import { game } from './game';
import { layer } from './layer';
import { music } from './sounds';
import { stage } from './stage';

export const { pauseForBackground, resumeForBackground } = followPage(
  music,
  () => layer.isOpen() && stage.view === 'game' && !game.winner,
);

export { showHistoryDetail } from './actions';
export { layer } from './layer';
export { close, enter } from './leave';
