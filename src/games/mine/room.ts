/** The whole race: boards, screens and her solver. */
// The wallet comes along with whoever pays into it.
import '../../hut/offer';
import '../shared/board/sheets';
import './mine.css';
import './actions';

import { G } from '../../core/app';
import { followPage } from '../shared/music';
import { layer } from './layer';
import { music } from './sounds';

const hooks = followPage(music, layer.isOpen);
if (G.Mine) Object.assign(G.Mine, hooks);

export { layer } from './layer';
