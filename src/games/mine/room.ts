/** The whole race: boards, screens and her solver. */
import '../shared/board/sheets';
import './mine.css';
import './actions';

import { followPage } from '../shared/music';
import { layer } from './layer';
import { music } from './sounds';

export const { pauseForBackground, resumeForBackground } = followPage(music, layer.isOpen);

export { layer } from './layer';
